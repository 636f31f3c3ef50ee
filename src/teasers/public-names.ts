import { Block } from "./blocks/block";
import { teaserBlocks } from "./blocks/block-factory";
import { CalendarBlock } from "./blocks/calendar";
import { Buttons } from "./blocks/quick-reply";
import { DateBoxBlock, TextBlock } from "./blocks/text";
import { Transactions } from "./blocks/transactions";
import { CarouselEngine } from "./carousel/carousel-engine";
import { SkinSetup } from "./skin-setup";

/** The names under which hosts find teasers on the page global `Quorvane`. */
export const teaserPublicNames = {
  teaser: {
    Block,
    PBlockFactory: teaserBlocks,
    TextBlock,
    DateBoxBlock,
    Transactions,
    Buttons,
    CalendarBlock,
    zevCalendarBlock: CalendarBlock,
  },
  utils: { carouselAnimation: { bindMultiCarouselEventsForAnimation: CarouselEngine } },
};

/** What stands on the page itself, not under `Quorvane`. */
export const teaserGlobals = { SkinSetup };
