using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A player's profile: who he is, what he looks like and what he has collected, and his guestbook. On his own he changes what he likes.</summary>
public sealed partial class Popup_PlayerInfo : UIPopup_Base
{
    private const int LongestIntroduction = 255,
        EmblemColumns = 5,
        FewestEmblemRows = 3;
    private const float Faint = 0.35f;

    public Text txtLevel = null!,
        txtName = null!,
        txtTitle = null!,
        txtPlayerId = null!,
        txtIntroduction = null!;
    public GameObject titleObject = null!;
    public Bar sliderExp = null!;
    public Image imgNametag = null!;

    /// <summary>The picture that the player uploaded, or his head.</summary>
    public PlayerFace imgLogo = null!;

    /// <summary>How much he does with red souls.</summary>
    public PremiumSign premium = null!;

    public Text txtRedSoulUsage = null!;
    public RawImage imgUnit = null!;
    public Toggle tabProfile = null!,
        tabGuestbook = null!;
    public GameObject panelProfile = null!,
        panelGuestbook = null!;
    public GameObject imgGuestbookNew = null!,
        imgChangeIntroduction = null!;
    public Button btAddFriend = null!,
        btMessageFriend = null!,
        btReport = null!,
        btNameChange = null!,
        btUnit = null!,
        btClan = null!;
    public Dropdown dropTitles = null!;

    /// <summary>Rows of five places, named by their numbers.</summary>
    public UITableView tableEmblems = null!;

    /// <summary>Where the avatar stands.</summary>
    public Template stage = null!;

    private readonly List<ResourceItem?> titles = [null];
    private List<ResourceItem> _emblems = [];
    private UnitStage? _stage;
    private TPlayer? tplayer;
    private long playerID;
    private bool isZombieAvatar;

    private bool IsOwn => playerID == MyPlayer.Get()?.id;

    /// <summary>The own guestbook has entries that were not read yet.</summary>
    public static bool HasNew() =>
        MyPlayer.Get()?.GetItemByDataID(ItemIDs.BADGE_GUESTBOOK, checkUntilAt: false, checkCount: false)?.param1 == 1;

    public static void Open(long playerID) => GameManager.Get().SpawnPopup_Normal<Popup_PlayerInfo>().Initialize(playerID);

    public override void Initialize()
    {
        base.Initialize();
        contents!.SetActive(false);
        tabProfile.IsOn = true;
        ShowTab();
    }

    /// <summary>Asks the server for a player, also again after he changed something.</summary>
    public void Initialize(long playerID)
    {
        ShowOwner(playerID);
        WorldClient
            .Get()
            .SendPacket(
                new GetPlayerInfo { playerID = playerID, visit = true },
                reply =>
                {
                    if (reply?.Get<GetPlayerInfo.Result>() is { } result)
                        Take(result);
                    else
                        Prompts.GiveUp(this);
                },
                withLoading: true
            );
    }

    private void ShowOwner(long playerID)
    {
        this.playerID = playerID;
        txtPlayerId.Text = $"ID : {playerID}";
        btNameChange.SetActive(IsOwn);
        dropTitles.SetActive(IsOwn);
        imgChangeIntroduction.SetActive(IsOwn);
        btReport.SetActive(!IsOwn);
        titleObject.SetActive(false);
    }

    public override void Refresh()
    {
        if (tplayer == null)
            return;
        if (tabGuestbook.IsOn)
            tableGuestbooks.ReloadData();
        ShowAvatar();
        RefreshMarks();
    }

    /// <summary>What the player may do with the other one, and whether somebody wrote to him.</summary>
    private void RefreshMarks()
    {
        var friends = FriendManager.Get();
        btAddFriend.SetActive(!IsOwn && !friends.IsFriend(playerID) && !friends.IsFollowing(playerID));
        btMessageFriend.SetActive(!IsOwn && friends.IsFriend(playerID));
        imgGuestbookNew.SetActive(IsOwn && HasNew());
    }

    public override void HandleEvent(GameEvent e)
    {
        if (
            e.type is GameEventType.FRIEND_LIST_CHANGED or GameEventType.FRIEND_LIST_CHANGED_NO_REFRESH or GameEventType.MY_PLAYER_UPDATED
            && GameManager.Get().IsOpen(this)
        )
            RefreshMarks();
    }

    public override void Release()
    {
        base.Release();
        _stage?.GameObject.SetActive(false);
    }

    public void OnClickToTab()
    {
        GameManager.Get().Play_Sub();
        ShowTab();
    }

    public void OnClickToChangeUnit()
    {
        GameManager.Get().Play_Sub();
        isZombieAvatar = !isZombieAvatar;
        Refresh();
    }

    public void OnAddFriend()
    {
        GameManager.Get().Play_Sub();
        FriendManager.Get().AddFriend(playerID, withLoading: true);
    }

    public void OnMessageFriend()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().HideAllPopups<Popup_PlayerInfo>();
        Popup_GlobalChats.OpenChatWith(playerID);
    }

    public void OnClickToClan()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().ShowPopup<Popup_ClanInfo>().Initialize(tplayer!.@public!.clanID);
    }

    public void OnClickToPremium()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().SpawnPopup_Normal<Popup_RedSoul_PremiumInfo>();
    }

    public void OnClickToReport()
    {
        GameManager.Get().Play_Sub();
        Device.Browse(LocalizerUtility.L("Request_URL"));
    }

    public void OnChangeName()
    {
        GameManager.Get().Play_Sub();
        Popup_ChangeName.Open(Popup_ChangeName.OpenType.UserNickName, () => Initialize(playerID));
    }

    public void OnChangeIntroduction()
    {
        if (!IsOwn)
            return;
        var dialog = GameManager.Get().ShowPopup<Popup_Input>();
        GameManager.Get().Play_Sub();
        dialog.placeholder = LocalizerUtility.L("Player_Introduction_Default");
        dialog.Initialize(
            LocalizerUtility.L("Popup_ChangeIntroduction"),
            tplayer?.details?.introduction ?? "",
            text =>
            {
                WorldClient
                    .Get()
                    .SendPacket(
                        new ChangeIntroduction { text = text },
                        reply =>
                        {
                            if (reply?.Get<ChangeIntroduction.Result>() is { } result)
                                GameManager.Get().HandleCommonStatus(result);
                            Initialize(playerID);
                        },
                        withLoading: true
                    );
                return true;
            },
            LongestIntroduction,
            setFocus: false
        );
    }

    /// <summary>The player wants another title, or none: using the one that he wears takes it off.</summary>
    public void OnChooseTitle(int index)
    {
        if (MyPlayer.Get() is not { } player || !IsOwn)
            return;
        var (chosen, worn) = (titles[index], player.@public.title);
        if (chosen?.id == worn?.dataID)
            return;
        player.SendUseCashItemByDataID(
            chosen?.id ?? worn!.dataID,
            () =>
            {
                player.@public.title = chosen == null ? null : player.GetItemByDataID(chosen.id, checkUntilAt: false, checkCount: false);
                GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
            },
            withLoading: false
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tableGuestbooks.Initialize(this);
    }

    /// <summary>Of several profiles over each other only the newest has its avatar on the stage.</summary>
    protected override void OnUpdate() =>
        _stage?.GameObject.SetActive(tplayer != null && GameManager.Get().GetPopupNew<Popup_PlayerInfo>() == this);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _stage.OrNull()?.GameObject.Destroy();
    }

    private void Take(GetPlayerInfo.Result result)
    {
        if (result.player is not { } player)
        {
            OnClickToCancel();
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_DeleteAccount_7"));
            return;
        }
        contents!.SetActive(true);
        tplayer = player;
        premium.Show(result.premiumLevel);
        txtRedSoulUsage.Text = LocalizerUtility.L(
            "Popup_RedSoul_Premium_Notice_3",
            Utility.ToMoneyNum(result.premiumScore),
            result.premiumRate / 100m
        );
        var self = player.@public ?? new TPlayerPublic();
        imgLogo.Show(player);
        txtName.Text = GlobalUtility.ColorfyName(self.name, self.nameColor);
        GameUtility.LayoutNametag(self.nametag?.GetData(), imgNametag, 1);
        txtLevel.Text = $"{self.level}";
        txtIntroduction.Text = player.details?.introduction is { Length: > 0 } words
            ? words
            : LocalizerUtility.L("Player_Introduction_Default");
        var (exp, need) = ((player.details?.exp ?? 0) - GameData.Get().GetBaseEXP(self.level), GameData.Get().GetEXP(self.level));
        sliderExp.Value = need > 0 ? Math.Clamp(exp / (float)need, 0, 1) : 1;
        btClan.SetActive(self.clanID != 0);
        btClan.Label = self.clanName;
        ShowTitle(self.title?.GetData());
        ShowEmblems();
        Refresh();
    }

    private void ShowTitle(ResourceItem? title)
    {
        titleObject.SetActive(!IsOwn && title != null);
        txtTitle.Text = title?.name ?? "";
        if (!IsOwn)
            return;
        titles.RemoveRange(1, titles.Count - 1);
        titles.AddRange(
            MyPlayer.Get()!.bag.Select(static item => item.GetData()).Where(static row => row?.type == ResourceItem.Type.TITLE)
        );
        dropTitles.Options = [.. titles.Select(static row => row?.name ?? LocalizerUtility.L("(None)"))];
        dropTitles.SetWithoutNotify(Math.Max(0, titles.FindIndex(row => row?.id == title?.id)));
    }

    private void ShowTab()
    {
        panelProfile.SetActive(tabProfile.IsOn);
        panelGuestbook.SetActive(tabGuestbook.IsOn);
        if (tabGuestbook.IsOn)
            RequestGetGuestbook();
    }

    private void ShowAvatar()
    {
        _stage ??= stage.Create<UnitStage>();
        _stage.ShowIn(imgUnit);
        _stage.Bring(isZombieAvatar ? tplayer!.@public?.zombieAvatar : tplayer!.@public?.avatar, tplayer.clothes);
        btUnit.SetActive(tplayer.@public?.zombieAvatar != null);
        btUnit.Icon = isZombieAvatar ? "person" : "zombie";
    }

    /// <summary>Always the reader's own, whoever's profile it is: he sees what is left to win.</summary>
    private void ShowEmblems()
    {
        _emblems = [.. ResourceManager.Get().GetItemsByType(ResourceItem.Type.EMBLEM).Where(static row => row.visible)];
        tableEmblems.Initialize(Math.Max(FewestEmblemRows, (_emblems.Count + EmblemColumns - 1) / EmblemColumns), FillEmblems);
    }

    private void FillEmblems(int row, GameObject cell)
    {
        for (var column = 0; column < EmblemColumns; column++)
        {
            var emblem = _emblems.GetSafe(row * EmblemColumns + column);
            var content = cell.Get($"{column}")!;
            var isOwned = emblem != null && MyPlayer.Get()?.GetItemByDataID(emblem.id, checkUntilAt: false, checkCount: false) != null;
            content.Get<Image>("Icon")!.Sprite = emblem?.sprite;
            content.Get<Image>("Icon")!.SetActive(emblem != null);
            content.Get<Image>("Icon")!.Alpha = isOwned ? 1 : Faint;
            content.Get<Text>("Name")!.Text =
                emblem == null ? ""
                : isOwned ? emblem.name
                : "?";
        }
    }
}
