/*
 * Builds an item from its table row. The base constructor runs first and sets the id, texts, tags
 * and plain values; the body then reads what needs more than that: scenes, pictures with
 * fallbacks, localized stat lines, prices and nested lists. Several steps use the id or desc that
 * the base has set, so they can't be moved ahead of it.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Data;

// What an item's row says beside its plain values.
public sealed partial class ResourceItem
{
    /// <summary>An item that no table has.</summary>
    public ResourceItem() { }

    public ResourceItem(TXMLElement e)
        : base(e.GetAttributeInt("ID"), e)
    {
        prefab = e.GetChildAsset<Template>("Prefab");
        prefab_other = e.GetChildAsset<Template>("prefab_other");
        emotionEffectprefab = e.GetChildAsset<Template>("EmotionEffectPrefab");
        equipPrefab = e.GetChildAsset<Template>("EquipPrefab");
        dropPrefab = e.GetChildAsset<Template>("DropPrefab");
        // Each axis falls back alone: a row with only DropScaleX at 0.5 gives (0.5, 0.25, 0.25).
        dropScale = new(e.GetChildFloat("DropScaleX", 0.25f), e.GetChildFloat("DropScaleY", 0.25f), e.GetChildFloat("DropScaleZ", 0.25f));
        fpsPrefab = e.GetChildAsset<Template>("FPSPrefab");

        // Pictures that the row does not name fall back to this path, which is worked out from the
        // id. The mask gets no such fallback, so an item without one does not end up masked by its
        // own picture.
        var usualPicture = ItemPictures.PathOf(id);
        sprite = new(e.GetChildLocalizedText("Sprite", usualPicture));
        spriteBack = new(e.GetChildLocalizedText("SpriteBack", usualPicture));
        spriteMask = new(e.GetChildLocalizedText("SpriteMask"));
        spriteCard = new(e.GetChildLocalizedText("SpriteCard", usualPicture));
        spriteCardFull = new(e.GetChildLocalizedText("SpriteCardFull", usualPicture));
        spriteBanner = new(e.GetChildLocalizedText("SpriteBanner", usualPicture));
        nametagSprite = e.GetChildAsset<Sprite>("NametagSprite");
        nametagCenterSprite = e.GetChildAsset<Sprite>("NametagCenterSprite");
        chatBalloonSprite = e.GetChildAsset<Sprite>("ChatBalloonSprite");
        chatBalloonTailSprite = e.GetChildAsset<Sprite>("ChatBalloonTailSprite");

        statDesc1 = ReadText(e, "StatDesc1");
        statDesc2 = ReadText(e, "StatDesc2");
        statDesc3 = ReadText(e, "StatDesc3");
        statDesc4 = ReadText(e, "StatDesc4");
        statDesc5 = ReadText(e, "StatDesc5");
        // Falls back to desc, which is already in the player's language because the base
        // constructor has read it.
        helpDesc = ReadText(e, "HelpDesc", desc);

        eventPrice = e.GetChildInt("EventPrice");
        priceList = PriceList.ReadAll(e);
        // Without a Color child the text is FFFFFFFF, opaque white, the same as the property's
        // initial value.
        color = GlobalUtility.HexToColor(e.GetChildText("Color", "FFFFFFFF"));
        bulletItems = e.ReadChildren("BulletItem", item => DataNumbers.Long(item.text));
        addDecomposeItems = AddItem.ReadAll(e, "AddDecomposeItem");
        addItems = AddItem.ReadAll(e, "AddItem");
        // Passes the unfinished item along, since a group needs the item's id to look up its name.
        addItemGroups = e.ReadChildren("AddItemGroup", group => new AddItemGroup(this, group));
        materialItems = AddItem.ReadAll(e, "MaterialItem");
        dyeColors1 = ReadColors(e, "DyeColor1");
        dyeColors2 = ReadColors(e, "DyeColor2");
        dyeColors3 = ReadColors(e, "DyeColor3");
        addStats = e.ReadChildren("AddStat", stat => new AddStat(stat));
        // Gathers the IdleSound children into a list, beside the single-text property IdleSound.
        idleSounds = e.GetChildList("IdleSound");
    }

    private static Color[] ReadColors(TXMLElement e, string key) => e.ReadChildren(key, color => Utility.ColorFrom(color.text));
}
