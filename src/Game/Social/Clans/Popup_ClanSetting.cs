using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Who may join, the clan's name, and its end: for its master. Everybody else can leave.</summary>
public sealed class Popup_ClanSetting : UIPopup_Base
{
    /// <summary>One for each way to join, in the order of their numbers.</summary>
    public Toggle[] toggleJoinTypes = [];

    public Button btChangeName = null!;
    public GameObject objClanLeaveButton = null!,
        objClanDestroyButton = null!;

    private Popup_Clan? popupClan;

    private static bool isMaster => MyPlayer.Get()?.clanRole == ClanRole.MASTER;

    public void Set(Popup_Clan popupClan)
    {
        this.popupClan = popupClan;
        Refresh();
    }

    public override void Refresh()
    {
        for (var i = 0; i < toggleJoinTypes.Length; i++)
        {
            toggleJoinTypes[i].SetWithoutNotify(popupClan?.tclan?.joinType == i);
            toggleJoinTypes[i].Interactable = isMaster;
        }
        btChangeName.Interactable = isMaster;
        objClanDestroyButton.SetActive(isMaster);
        objClanLeaveButton.SetActive(!isMaster);
    }

    /// <summary>After a refusal the window shows again how things stand.</summary>
    public void OnClickToJoinType()
    {
        GameManager.Get().Play_Sub();
        var joinType = Array.FindIndex(toggleJoinTypes, static toggle => toggle.IsOn);
        WorldClient
            .Get()
            .SendPacket(
                new SetClanJoinType { joinType = joinType },
                reply =>
                {
                    if (reply?.Get<SetClanJoinType.Result>() is { } result && GameManager.Get().HandleCommonStatus(result))
                        popupClan?.RequestUpdate();
                    else
                        Refresh();
                },
                withLoading: true
            );
    }

    public void OnClickToChangeClanName()
    {
        GameManager.Get().Play_Sub();
        Popup_ChangeName.OpenForClan(HandleRenamed);
    }

    private void HandleRenamed(Packet? reply)
    {
        if (reply?.Get<ChangeClanName.Result>() is not { } result)
            return;
        result.message = result.status switch
        {
            StatusCode.ALREADY_EXIST_NAME => LocalizerUtility.L("Popup_Clan_Name_Overlap"),
            StatusCode.NAME_TOO_LONG => LocalizerUtility.L("Popup_Clan_Name_Long"),
            _ => result.message,
        };
        if (GameManager.Get().HandleCommonStatus(result))
            popupClan?.RequestUpdate();
    }

    public void OnClickToLeaveClan() => End<LeaveClan.Result>("Alert_LeaveClan", new LeaveClan());

    public void OnClickToDestroyClan() => End<DestroyClan.Result>("Alert_DestroyClan", new DestroyClan());

    private void End<T>(string question, Message request)
        where T : Message, IReply, new() => Prompts.Confirm(LocalizerUtility.L(question), () =>
        {
            GameManager.Get().PlayClick_Default();
            Hide();
            WorldClient.Get().Ask<T>(request, _ => popupClan?.RequestUpdate(), withLoading: true);
        });
}
