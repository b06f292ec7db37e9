/*
 * Collects a reason and a free text about one player and sends them to the server. Initialize must
 * run before OnOK, since it supplies the id that the report carries.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Reports a player of the room to the operators. The server gets the reason by its place in the list.</summary>
public sealed class Popup_ReportPlayer : UIPopup
{
    public Text inputName = null!;
    public Dropdown dropReason = null!;
    public InputField inputReason = null!;

    private long _id;

    public void Initialize(TPlayer player)
    {
        _id = player.id;
        inputName.Text = player.@public?.name ?? "";
    }

    public override void OnOK()
    {
        PlayClick();
        var report = new ReportPlayer
        {
            id = _id,
            reason = dropReason.Value,
            text = inputReason.Text.Trim(),
        };
        WorldClient
            .Get()
            .Ask<ReportPlayer.Result>(
                report,
                _ =>
                {
                    GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_ReportPlayer_Success"));
                    // Closes only on success, so after a refusal the text is still there to send
                    // again. The popup may have gone before the reply.
                    if (this.IsAlive())
                        Hide(null);
                },
                withLoading: true
            );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The options start out as translation keys. Converting them in place keeps their order,
        // on which the reason's number depends.
        dropReason.Options = Array.ConvertAll(dropReason.Options, static key => LocalizerUtility.L(key));
    }
}
