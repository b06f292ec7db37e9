using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A new name for the player or for his clan. Both cost souls.</summary>
public sealed class Popup_ChangeName : UIPopup_Base
{
    private const int LongestClanName = 8,
        LongestName = 255;

    public InputField inputName = null!;

    /// <summary>Says the price; grey for who cannot pay it.</summary>
    public Button changeButton = null!;

    /// <summary>Players may ask for a suggestion, clans know what they want.</summary>
    public Button randomButton = null!;

    public Text textHeader = null!,
        textTitle = null!,
        textDesc = null!;

    private OpenType currOpenType;
    private Action? onComplete;

    /// <summary>Names that the server suggests are fine as they come.</summary>
    private bool checkBadWord = true;

    public enum OpenType
    {
        None,
        UserNickName,
        ClanNickName,
    }

    private ResourceItem PriceItem =>
        ResourceItem.Get(currOpenType == OpenType.ClanNickName ? ItemIDs.CHANGE_CLAN_NAME : ItemIDs.CHANGE_NAME)!;

    /// <param name="onComplete">Runs when the server has answered.</param>
    public static void Open(OpenType type, Action onComplete)
    {
        var popup = GameManager.Get().SpawnPopup_Normal<Popup_ChangeName>();
        popup.SetOpen(type);
        popup.onComplete = onComplete;
        popup.Refresh();
    }

    public void SetOpen(OpenType type)
    {
        var isClan = type == OpenType.ClanNickName;
        currOpenType = type;
        textHeader.Text = LocalizerUtility.L(isClan ? "Popup_Clan_ChangeName" : "ChangeName");
        textTitle.Text = LocalizerUtility.L(isClan ? "Popup_Clan_Name_Input" : "ChangeNickName_Title");
        textDesc.Text = LocalizerUtility.L(isClan ? "Popup_Clan_Name_Warnning" : "ChangeNickName_Warring");
        inputName.Placeholder = LocalizerUtility.L(isClan ? "Scene_Clan_Search_Placeholder" : "Popup_CreateAccount_Placeholder");
        inputName.Limit = isClan ? LongestClanName : LongestName;
        randomButton.SetActive(!isClan);
        cancelable = isClan;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        PlatformManager.Get().LogEvent(nameof(Popup_ChangeName), "Awake", "", 0);
    }

    public override void Refresh()
    {
        inputName.Text = "";
        changeButton.Label = Utility.ToMoneyNum(PriceItem.cashPrice);
        changeButton.Alpha = CanPay ? 1 : 0.5f;
    }

    public void OnNameChanged(string text) => checkBadWord = true;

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
                    checkBadWord = false;
                },
                withLoading: true
            );
        PlatformManager.Get().LogEvent(nameof(Popup_ChangeName), "Random", "", 0);
    }

    public void OnOK()
    {
        GameManager.Get().PlayFX("click");
        var name = inputName.Text.Trim();
        if (!CanPay)
            Tell("-118");
        else if (name == "")
            Tell(currOpenType == OpenType.ClanNickName ? "Popup_Clan_Name_Input" : "ChangeNickName_Title");
        else if (!checkBadWord || Prompts.IsClean(name))
        {
            GameManager.Get().SpawnPopup_Normal<Popup_BuyItem>().Initialize(PriceItem, callback: () => Send(name), isBuyAction: false);
            Hide();
        }
    }

    public void OnNo()
    {
        GameManager.Get().PlayFX("click");
        Hide();
    }

    private bool CanPay => MyPlayer.Get()?.wallet.redSoul >= PriceItem.cashPrice;

    private void Send(string name)
    {
        if (currOpenType == OpenType.ClanNickName)
        {
            WorldClient
                .Get()
                .SendPacket(new ChangeClanName { name = name }, reply => Finish(reply?.Get<ChangeClanName.Result>()), withLoading: true);
            return;
        }
        PlatformManager.Get().LogEvent(nameof(Popup_ChangeName), "ChangeName", "", 0);
        WorldClient
            .Get()
            .SendPacket(new BuyChangeName { name = name }, reply => Finish(reply?.Get<BuyChangeName.Result>()), withLoading: true);
    }

    private void Finish(IReply? result)
    {
        if (result == null)
            return;
        var reason =
            currOpenType != OpenType.ClanNickName
                ? null
                : result.status switch
                {
                    StatusCode.ALREADY_EXIST_NAME => "Popup_Clan_Name_Overlap",
                    StatusCode.NAME_TOO_LONG => "Popup_Clan_Name_Long",
                    _ => null,
                };
        if (GameManager.Get().HandleCommonStatus(result.status, reason == null ? result.message : LocalizerUtility.L(reason)))
            GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE); // others see it there, too
        onComplete?.Invoke();
    }

    private static void Tell(string key) => GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(key));
}
