/*
 * Collects what blocks, charts, processing, skins, stories, cards and widgets offer to pages into
 * two maps. `publishWidgets` publishes `widgetNames`, assigns `pageNames` to the global object,
 * and only then calls `setUpWidgets`, whose callbacks look up `Quorvane.story.skinController` and
 * `SkinSetup` on the page. Those two entries are therefore used by our own start as well as by
 * hosts. Several names may share one value, as the three names of `StoryWidget` do, so a change to
 * that class shows under each of them.
 */
import { allAccountsAnimation, CardRing, createCarousel, showTouches } from "#blocks";
import { svgChartHelpers, svgTextExtensions } from "#charts";
import { type ElementLike, elementsOf } from "#core";
import * as processing from "#processing";
import { BaseSkin, ProductSkin, Skin } from "#skin";
import * as story from "#story";
import * as teasers from "#teasers";
import * as widgets from "#widgets";

/**
 * The names that the second script of a build adds to the global `Quorvane`. Each family of blocks adds its own classes
 * and processors to `story` and `processor`.
 */
export const widgetNames = {
  UI: {
    PAppCtrl: widgets.EarlierAppController,
    PAppCtrlProduct: widgets.AppController,
    PLoadingAnimationCtrl: widgets.LoadingWidget,
    PRatingCtrl: widgets.RatingWidget,
    PStoryWidgetCtrl: widgets.StoryWidget,
    PStoryWidgetCtrlProduct: widgets.StoryWidget,
    PStoryWidgetCtrlZEV: widgets.StoryWidget,
    ZevPRatingCtrl: widgets.RatingWidget,
  },

  processor: {
    Future: processing.lateData,
    PAction: processing.ActionProcessor,
    PBoundFunction: processing.BoundFunction,
    PDataSource: processing.NamedData,
    PExp: processing.Expression,
    PFact: processing.Fact,
    PFuture: processing.LateData,
    PModel: processing.StoryModel,
    POptionModel: processing.OptionModel,
    PQuery: processing.Query,
    PStoryCache: processing.storyCache,
    PTable: processing.TypedTable,
    PTableMappingMethods: processing.aggregators,
    PTableTypes: processing.columnTypes,
    PTextTemplate: processing.TextTemplate,
    PUtils: {
      createSchemaFacts: processing.createSchemaFacts,
      getUtilsInstance: processing.getUtilsInstance,
    },
    PrimitiveFactTypes: processing.singleValueTypes,
    OptionsProcessorBlock: processing.OptionsProcessor,
  },

  story: {
    Block: story.Block,
    CollapseHelper: widgets.PinningHelper,
    CollapseHelperZEV: widgets.PinningHelper,
    OptionsBlock: story.OptionsBlock,
    PBlockCatalog: { blockMapping: story.blockMapping },
    PBlockConfigObject: { blockConfigObjectMapping: story.blockConfigObjectMapping },
    // Hosts call it with or without `new`.
    PBlockConfigObjectManager: function PBlockConfigObjectManager() {
      // A constructor that returns an object yields that object, so both ways of calling give the
      // same result. An arrow function would throw with `new`. The result is a plain object, so
      // `instanceof` does not recognise it.
      return { getConfigObject: story.getConfigObject, setConfigObject: story.setConfigObject };
    },
    PBlockFactory: story.blockFactory,
    PBlockMappingUtility: {
      getBlockClass: story.getBlockClass,
      getDefaultSubType: story.getDefaultSubType,
      isSubTypeExist: story.isSubTypeExist,
      isTypeExist: story.isTypeExist,
    },
    PBlockRenderer: story.BlockRenderer,
    PBlockSessionManager: story.BlockSession,
    PCtrlBase: story.TemplateController,
    PDialog: story.StoryDialog,
    PSkinControler: BaseSkin,
    PStory: story.Story,
    PStoryPreview: story.StoryPreview,
    PWorkflowCtx: story.Workflow,
    ProductSkinControler: ProductSkin,
    getTablesFormat: processing.defaultTablesFormat,
    skinController: Skin,
    zevSkinControler: Skin,
  },

  teaser: teasers.teaserNames,

  utils: {
    QuorvCarousel: { createCarousel },
    // An ordinary function for the same reason as `PBlockConfigObjectManager`: it returns its
    // object with `new` and without.
    TransactionHelper: function TransactionHelper() {
      return {
        // The model is fetched at each conversion and not when the helper is created, so a helper
        // that a host keeps for long works with the model that the processor has at that moment.
        convertTableToObject: (table: processing.TransactionTable) =>
          processing.convertTableToObject(table, processing.StoryProcessor.getInstance().model),
      };
    },
    allAccountsAnimation,
    buttonAnimation: {
      // `forEach` also hands the index and the list to `showTouches`, so an optional second
      // parameter added to that function would receive a number here.
      bindMaterialButtonEventsForAnimation: (buttons: ElementLike) =>
        elementsOf(buttons).forEach(showTouches),
    },
    carouselAnimation: {
      bindCarouselEventsForAnimation: CardRing,
      bindMultiCarouselEventsForAnimation: teasers.CarouselEngine,
    },
    svgChartHelpers,
    svgTextExtensions,
  },
};

/** Names that are globals themselves. */
export const pageNames = {
  PBlockProcessorManager: processing.StoryProcessor,
  SkinSetup: teasers.SkinSetup,
};
