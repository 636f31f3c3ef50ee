import { createSkinController, type SkinController } from "#core";
import { type BlockRegistration, blockFactory, type StorySkin } from "#story";

/** The current skin, with another class for one type of block. */
export function skinWith(type: string, registration: BlockRegistration) {
  const skin = createSkinController() as SkinController & StorySkin;
  const registerUsual = skin.registerBlocks.bind(skin);
  skin.registerBlocks = () => {
    registerUsual();
    blockFactory.registerBlock(type, registration);
  };
  return skin;
}
