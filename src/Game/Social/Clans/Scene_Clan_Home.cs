using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>The clan's face, and the doors to its chat and its home. Its heads change here what it says of itself.</summary>
public sealed class Scene_Clan_Home : ClanPanel
{
    private const int LongestText = 128;

    public Image imgClanLogo = null!;
    public Text txtClanName = null!,
        txtLevel = null!,
        txtEXP = null!,
        txtRank = null!,
        txtMaster = null!,
        txtMembers = null!;

    /// <summary>The news for members, and what everybody reads.</summary>
    public Text txtIntroduction = null!,
        txtDesc = null!;

    public Bar sliderEXP = null!;
    public Dropdown dropdownJoinType = null!;
    public GameObject objInviteClan = null!,
        objEditNotice = null!,
        objEditDesc = null!;

    /// <summary>What one reads about a clan that everybody may join, that wants to be asked, and that takes nobody.</summary>
    public static string[] JoinTypes => [.. Enumerable.Range(0, 3).Select(JoinTypeText)];

    public static string JoinTypeText(int joinType) => LocalizerUtility.L($"Popup_CreateClan_JoinType_{joinType}");

    public override void Refresh()
    {
        if (popupClan.tclan is not { } clan || MyPlayer.Get() == null)
            return;
        imgClanLogo.LoadImage(ServerAddresses.Images == null ? null : GlobalUtility.GetClanImageURL(clan.id), failSprite: ClanLogo.Default);
        txtClanName.Text = clan.name;
        txtLevel.Text = $"Lv{clan.level}";
        var (need, exp) = (GameData.Get().GetClanEXP(clan.level), clan.exp - GameData.Get().GetBaseClanEXP(clan.level));
        sliderEXP.Value = need == 0 ? 1 : exp / (float)need;
        txtEXP.Text = need == 0 ? "MAX" : $"{exp} / {need}";
        txtRank.Text = clan.rank < 1 ? "-" : Utility.ToMoneyNum(clan.rank);
        txtMaster.Text = clan.players.Find(static player => player.clan?.role == ClanRole.MASTER)?.@public?.name ?? "";
        txtMembers.Text = $"{clan.players.Count} / {clan.maxPlayers}";
        txtIntroduction.Text = clan.notice == "" ? LocalizerUtility.L("Popup_Clan_Notice_Default") : clan.notice;
        txtDesc.Text = clan.desc == "" ? LocalizerUtility.L("Popup_Clan_Desc_Default") : clan.desc;
        objInviteClan.SetActive(IsLeading);
        objEditNotice.SetActive(IsLeading);
        objEditDesc.SetActive(IsLeading);
        dropdownJoinType.Options = JoinTypes;
        dropdownJoinType.SetWithoutNotify(clan.joinType);
        dropdownJoinType.Interactable = IsMaster;
    }

    public void OnDropdownToEditJoinType(int joinType) => Change<SetClanJoinType.Result>(new SetClanJoinType { joinType = joinType });

    /// <summary>Its heads choose another picture, the others look at it.</summary>
    public void OnClickToEditLogo()
    {
        GameManager.Get().Play_Sub();
        if (IsLeading)
            LogoUpload.Choose("Popup_Clan_SelectLogo", $"clans/{popupClan.tclan?.id}/logo", popupClan.RequestUpdate);
        else
            Popup_Zoom.Open(imgClanLogo.Sprite);
    }

    public void OnClickToClanRoom()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().JoinRoom(RoomMode.CLAN_HOME + Constants.QUICK_JOIN_ROOM_ID);
    }

    public void OnClickToChat()
    {
        GameManager.Get().Play_Sub();
        Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Clan);
    }

    /// <summary>The player chooses among his friends.</summary>
    public void OnClickToInviteClan()
    {
        GameManager.Get().Play_Sub();
        Popup_GlobalChats? chats = null;
        chats = Popup_GlobalChats.Open(Popup_GlobalChats.ToggleType.Friend, Popup_GlobalChats.InviteType.INVITE_CLAN, friend =>
            Prompts.Confirm(LocalizerUtility.L("Alert_InviteClan"), () =>
                WorldClient
                    .Get()
                    .Ask<InviteClan.Result>(new InviteClan { name = friend.@public?.name ?? "" }, _ => chats?.Hide(), withLoading: true)
            )
        );
    }

    public void OnClickToChangeDesc() =>
        Edit<ChangeClanDesc.Result>("Alert_ChangeDesc", popupClan.tclan!.desc, static text => new ChangeClanDesc { text = text });

    public void OnClickToChangeNotice() =>
        Edit<ChangeClanNotice.Result>("Alert_ChangeNotice", popupClan.tclan!.notice, static text => new ChangeClanNotice { text = text });

    public void OnClickToOpenOption()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().SpawnPopup_Normal<Popup_ClanSetting>().Set(popupClan);
    }

    /// <summary>The dialog stays until the server has taken the text, so that nobody has to type it twice.</summary>
    private void Edit<T>(string title, string text, Func<string, Message> request)
        where T : Message, IReply, new()
    {
        GameManager.Get().Play_Sub();
        var dialog = GameManager.Get().ShowPopup<Popup_Input>();
        dialog.placeholder = LocalizerUtility.L(title + "_Placeholder");
        dialog.Initialize(
            LocalizerUtility.L(title),
            text,
            typed =>
            {
                WorldClient
                    .Get()
                    .Ask<T>(
                        request(typed),
                        _ =>
                        {
                            dialog.OrNull()?.Hide(null);
                            popupClan.RequestUpdate();
                        },
                        withLoading: true
                    );
                return false;
            },
            LongestText,
            setFocus: false
        );
    }
}
