/*
 * Shows one event item with its price and opens the purchase popup on a click. All of it happens
 * in init, which sets the pictures, texts, cover and handler anew, so a cell can be filled again
 * with another item. Clothes go by a fixed rental time, used for both the name and the popup.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>One offer of an event shop.</summary>
[Rectangle]
public sealed class Tab_Shop_Event_Cell : Component
{
    private const int AvatarDays = 7;

    public Button button = null!;
    public Text txtname = null!,
        txtPrice = null!;
    public Image icon = null!,
        iconType = null!;
    public Graphic? border;
    public Image? grade;

    /// <summary>The type icon of avatars.</summary>
    public Sprite typeCloth = null!;

    /// <summary>Covers what the player has no use for a second time.</summary>
    public GameObject black = null!;

    /// <summary>Avatars are rented; 0 is for good.</summary>
    private int day;

    public ResourceItem Row { get; private set; } = null!;

    public void init(ResourceItem item, int currencyType)
    {
        Row = item;
        var isAvatar = ShopLayout.IsClothes(item);
        var owned = MyPlayer.Get()?.bag.FindAll(entry => entry.dataID == item.id) ?? [];
        // Clothes are covered only by a copy without an end (untilAt 0), so a rented one can be
        // rented again. An emotion is covered by any copy, other types by none.
        black.SetActive(
            isAvatar ? owned.Exists(static entry => entry.untilAt == 0) : owned.Count > 0 && item.type == ResourceItem.Type.AVATAR_EMOTION
        );
        day = isAvatar ? AvatarDays : 0;
        txtname.Text = Popup_BuySummerItem.NameOf(item, day);
        txtPrice.Text = item.EventPriceText;
        DeferredImage.Show(icon, item.sprite);
        iconType.Sprite = isAvatar ? typeCloth : null;
        iconType.Enabled = isAvatar;
        ShopLayout.ShowGrade(item, border, grade);
        // The handler keeps item and currencyType but reads day at the click. They match because
        // init sets day and binds the button together.
        button.SetOnClick(() => GameManager.Get().ShowPopup<Popup_BuySummerItem>().Initialize(item, currencyType, day, 1, true));
    }
}
