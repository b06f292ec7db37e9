using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Tells whoever looks after the town that somebody spoils the fun.</summary>
public sealed class Popup_ReportPlayer : UIPopup
{
    private static readonly string[] Reasons = ["Words", "Cheating", "Spoiling", "Name", "Other"];

    public Text inputName = null!;
    public Dropdown dropReason = null!;
    public InputField inputReason = null!;

    private long _id;

    public void Initialize(TPlayer player)
    {
        _id = player.id;
        inputName.Text = player.@public!.name;
    }

    public override void OnOK()
    {
        GameManager.Get().PlayFX("click");
        var report = new ReportPlayer
        {
            id = _id,
            reason = dropReason.Value,
            text = inputReason.Text.Trim(),
        };
        WorldClient
            .Get()
            .SendPacket(
                report,
                reply =>
                {
                    if (reply?.Get<ReportPlayer.Result>() is not { } result || !GameManager.Get().HandleCommonStatus(result))
                        return;
                    GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Popup_ReportPlayer_Success"));
                    if (this.IsAlive())
                        Hide(null);
                },
                withLoading: true
            );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        dropReason.Options = Array.ConvertAll(Reasons, static reason => LocalizerUtility.L("Popup_ReportPlayer_" + reason));
    }
}
