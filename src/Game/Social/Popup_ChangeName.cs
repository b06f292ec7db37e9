/*
 * One dialog serves two kinds of rename, told apart by currOpenType, which decides texts, length
 * limit, price and request. SetOpen has to come before Refresh, because the price is looked up by
 * that type. OnOK checks money, emptiness and wording, Confirm opens the purchase popup, and the
 * request goes out from that popup's callback. The dialog closes itself when the reply reports
 * success.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Renames the player or the clan, for red souls.</summary>
public sealed class Popup_ChangeName : UIPopup_Base
{
    private const int LongestClanName = 8,
        LongestName = 255; // servers allow less, and say so

    public InputField inputName = null!;

    /// <summary>Grey when the player cannot pay.</summary>
    public CanvasGroup changeButton = null!;

    /// <summary>The button's caption when the player can pay, and when not.</summary>
    public Text change_enableTxt = null!,
        change_disableTxt = null!;

    public Text priceTxt = null!;
    public Button randomButton = null!;
    public Text textHeader = null!,
        textTitle = null!,
        textDesc = null!;

    /// <summary>Runs after the reply to a player's rename, whatever it says.</summary>
    [RuntimeState]
    public Action? action;

    /// <summary>Gets the reply to a clan's rename.</summary>
    [RuntimeState]
    public Client.PacketCallback? onComplete;

    private OpenType currOpenType;
    /// <summary>
    /// The price last found by ShowPrice, which CanPay compares with the wallet; it keeps its value
    /// when no price item is found.
    /// </summary>
    private int price;

    /// <summary>False while the field holds a name that the server suggested.</summary>
    private bool checkBadWord = true;

    public enum OpenType
    {
        /// <summary>
        /// The value before SetOpen is called. It has no price item, so Confirm ends with a message
        /// instead of a purchase.
        /// </summary>
        None,
        UserNickName,
        ClanNickName,
    }

    private bool IsForClan => currOpenType == OpenType.ClanNickName;
    /// <summary>
    /// Having exactly the price is enough. Without a player the comparison with null is false, so
    /// nobody can pay.
    /// </summary>
    private bool CanPay => MyPlayer.Get()?.wallet.redSoul >= price;
    /// <summary>
    /// Serves as the heading and, in OnOK, as the message for an empty name.
    /// </summary>
    private string TitleKey => IsForClan ? "Popup_Clan_Name_Input" : "ChangeNickName_Title";

    private ResourceItem? PriceItem =>
        currOpenType switch
        {
            OpenType.UserNickName => ResourceItem.Get(ItemIDs.CHANGE_NAME),
            OpenType.ClanNickName => ResourceItem.Get(ItemIDs.CHANGE_CLAN_NAME),
            _ => null,
        };

    public static void OpenForClan(Client.PacketCallback onComplete)
    {
        var popup = GameManager.Get().SpawnPopup_Normal<Popup_ChangeName>();
        popup.SetOpen(OpenType.ClanNickName);
        popup.Refresh();
        // Set before the player can confirm, so the reply to the rename finds its receiver.
        popup.SetOnComplete(onComplete);
    }

    public void SetOpen(OpenType type)
    {
        currOpenType = type;
        if (type is not (OpenType.UserNickName or OpenType.ClanNickName))
            return;
        textHeader.Text = LocalizerUtility.L(IsForClan ? "Popup_Clan_ChangeName" : "ChangeName");
        textTitle.Text = LocalizerUtility.L(TitleKey);
        textDesc.Text = LocalizerUtility.L(IsForClan ? "Popup_Clan_Name_Warnning" : "ChangeNickName_Warring");
        inputName.Placeholder = LocalizerUtility.L(IsForClan ? "Scene_Clan_Search_Placeholder" : "Popup_CreateAccount_Placeholder");
        inputName.Limit = IsForClan ? LongestClanName : LongestName;
        randomButton.SetActive(!IsForClan);
    }

    public void SetOnComplete(Client.PacketCallback? on) => onComplete = on;

    public override void HandleEvent(GameEvent e)
    {
        // Refresh would empty the field, so a change of currency goes to ShowPrice alone.
        if (e.type == GameEventType.CURRENCY_UPDATED && GameManager.Get().IsOpen(this))
            ShowPrice(); // the name that is being typed stays
    }

    public override void Refresh()
    {
        inputName.Text = "";
        ShowPrice();
    }

    private void ShowPrice()
    {
        // Comes first, since CanPay in the lines below reads this field. With a price of 300, a
        // wallet of 299 greys the button and swaps the caption.
        price = PriceItem?.cashPrice ?? price;
        changeButton.Greyscale = !CanPay;
        change_enableTxt.SetActive(CanPay);
        change_disableTxt.SetActive(!CanPay);
        priceTxt.Text = $"{price}";
    }

    public void OnRandom()
    {
        GameManager.Get().PlayFX("click");
        WorldClient
            .Get()
            .Ask<RecommendName.Result>(
                new RecommendName(),
                result =>
                {
                    inputName.Text = result.name;
                    // Must follow the setting of the text: the listener from OnCreate turns the
                    // check on again whenever the field changes, and would undo this if it came
                    // earlier.
                    checkBadWord = false;
                },
                withLoading: true
            );
        LogEvent("Random");
    }

    public void OnOK()
    {
        GameManager.Get().PlayFX("click");
        // The trimmed name is what gets sent; the lower-case form serves the word check alone.
        var name = inputName.Text.Trim();
        if (!CanPay)
            Tell("-118");
        else if (name == "")
            Tell(TitleKey);
        else if (!checkBadWord || Prompts.IsClean(name.ToLowerInvariant()))
            Confirm(name);
    }

    public void OnNo()
    {
        inputName.Text = "";
        GameManager.Get().PlayFX("click");
        Hide();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        LogEvent("Awake");
        // Once the player edits a suggested name, it counts as the player's own and is checked
        // again.
        inputName.Changed.Add(_ => checkBadWord = true);
    }

    private void Confirm(string name)
    {
        // Looked up again when confirming; without a row there is nothing to pay with, and no
        // request is sent.
        if (PriceItem is not { } row)
        {
            Tell("ChangeName_NotOffered");
            return;
        }
        // The kind of rename is fixed here, before the purchase popup opens, so its callback sends
        // the request that was confirmed.
        Action<string> send = IsForClan ? RenameClan : RenamePlayer;
        GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(row, callback: () => send(name), isBuyAction: false);
    }

    private void RenameClan(string name) =>
        WorldClient
            .Get()
            .SendPacket(
                new ChangeClanName { name = name },
                reply =>
                {
                    // Gets the reply even when it is null or holds no result; in those cases the
                    // dialog stays open.
                    onComplete?.Invoke(reply);
                    if (reply?.Get<ChangeClanName.Result>() is { } result)
                        CloseAfter(result.status);
                },
                withLoading: true
            );

    private void RenamePlayer(string name)
    {
        // Success and refusal share one handler, and CloseAfter tells them apart by the status.
        WorldClient
            .Get()
            .Ask<BuyChangeName.Result>(new BuyChangeName { name = name }, HandleRenamed, withLoading: true, onRefusal: HandleRenamed);
        LogEvent("ChangeName");
    }

    private void HandleRenamed(BuyChangeName.Result result)
    {
        CloseAfter(result.status);
        GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE); // brings the name to the edge server
        action?.Invoke();
    }

    /// <summary>A refused name stays in the field, to be mended.</summary>
    private void CloseAfter(int status)
    {
        // The reply comes later, and the player may have closed the dialog by then, so it is
        // hidden only if still open.
        if (StatusCode.IsSuccess(status) && GameManager.Get().IsOpen(this))
            Hide();
    }

    private static void LogEvent(string action) => PlatformManager.Get().LogEvent(nameof(Popup_ChangeName), action, "", 0);

    private static void Tell(string key) => GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(key));
}
