using Hubbub.Engine.UI;

namespace Hubbub.Game.Social;

/// <summary>A name, and who may come in: more does not need to be settled for a new clan.</summary>
public sealed class Popup_CreateClan : UIPopup_Base
{
    public InputField inputName = null!;

    /// <summary>One for each way to join, in the order of their numbers.</summary>
    public Toggle[] toggleJoinTypes = [];

    public override void Initialize()
    {
        base.Initialize();
        inputName.Text = "";
        toggleJoinTypes[0].IsOn = true;
    }

    public override void OnClickToOK()
    {
        var name = inputName.Text.Trim();
        if (name == "")
            return;
        GameManager.Get().PlayClick_Default();
        if (!Prompts.IsClean(name))
            return;
        var joinType = Math.Max(0, Array.FindIndex(toggleJoinTypes, static toggle => toggle.IsOn));
        WorldClient
            .Get()
            .Ask<CreateClan.Result>(
                new CreateClan { name = name, joinType = joinType },
                _ =>
                {
                    Hide();
                    GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
                },
                withLoading: true
            );
    }
}
