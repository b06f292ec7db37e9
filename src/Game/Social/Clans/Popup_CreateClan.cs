/*
 * Takes a name and a join type and asks the server to found a clan with them. Initialize empties
 * the form and selects the immediate type; OnClickToOK trims and checks the name before it sends
 * the request. The popup closes on the reply to that, or earlier when an update shows the player
 * in a clan.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>Founds a clan with a name and a join type. A refused name stays, to be mended.</summary>
public sealed class Popup_CreateClan : UIPopup_Base
{
    public InputField inputName = null!;
    public Toggle toggleImmediate = null!,
        toggleRequest = null!,
        togglePrivate = null!;
    public GameObject objOn_Immediate = null!,
        objOn_Request = null!,
        objOn_Private = null!;

    /// <summary>
    /// Private is what remains when neither of the other toggles is on, so the private toggle
    /// itself is not asked.
    /// </summary>
    private int JoinType
    {
        get
        {
            if (toggleImmediate.IsOn)
                return ClanJoinType.Immediate;
            return toggleRequest.IsOn ? ClanJoinType.ByRequest : ClanJoinType.Private;
        }
    }

    public override void Initialize()
    {
        base.Initialize();
        Refresh();
        inputName.Text = "";
        inputName.Error = "";
        // Must come before OnClickToJoinType, which copies the state of the toggles to their
        // marks.
        toggleImmediate.IsOn = true;
        OnClickToJoinType();
    }

    /// <summary>A clan may accept the player meanwhile.</summary>
    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_PLAYER_UPDATED && MyPlayer.Get()?.@public.clanID > 0 && GameManager.Get().IsOpen(this))
            Hide();
    }

    public void OnClickToJoinType()
    {
        objOn_Immediate.SetActive(toggleImmediate.IsOn);
        objOn_Request.SetActive(toggleRequest.IsOn);
        objOn_Private.SetActive(togglePrivate.IsOn);
    }

    public override void OnClickToOK()
    {
        var request = new CreateClan { name = inputName.Text.Trim(), joinType = JoinType };
        // The name is already trimmed, so one of spaces alone counts as empty. Any other name
        // clears an earlier error here.
        inputName.Error = request.name == "" ? LocalizerUtility.L("Popup_CreateAccount_Empty") : "";
        if (request.name == "")
        {
            inputName.Focus(); // Return and a click on the button end the typing
            return;
        }
        PlayClick_Default();
        if (!Prompts.IsClean(request.name))
            return;
        WorldClient
            .Get()
            .Ask<CreateClan.Result>(
                request,
                _ =>
                {
                    // HandleEvent may have closed the popup before the reply came. The event below
                    // is dispatched in either case.
                    if (GameManager.Get().IsOpen(this))
                        Hide();
                    GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
                },
                withLoading: true
            );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The error goes with the first change, so it does not stay beside a name that is being
        // mended.
        inputName.Changed.Add(_ => inputName.Error = "");
    }
}
