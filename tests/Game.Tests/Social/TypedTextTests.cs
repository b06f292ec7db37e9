/*
 * Runs three text dialogs against a connector that can turn the server's answers into failures.
 * The constructor wraps the preview's network in StrictConnector before the lobby is entered. The
 * test clicks its way to a dialog and confirms it twice: refused, it must stay open with its text;
 * accepted, it must close.
 */
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Social;

/// <summary>Nobody has to type a text twice because the server has not taken it.</summary>
public sealed class TypedTextTests : IDisposable
{
    private readonly Preview _preview = new();
    private readonly StrictConnector _connector;

    public TypedTextTests()
    {
        _connector = new StrictConnector(_preview.Server.Network);
        Client.Connector = _connector;
        _preview.Enter(Scenes.Lobby);
    }

    public void Dispose() => _preview.Dispose();

    [Theory]
    [InlineData("introduction", "imgChangeIntroduction")]
    [InlineData("reply", "Guestbook", "You forgot your umbrella in my bakery. It is a baguette now.", "Reply")]
    [InlineData("notice", "objEditNotice")]
    public void ADialogKeepsItsTextUntilTheServerHasTakenIt(string text, params string[] way)
    {
        // The text also selects the case: only "notice" starts from the clan popup, the others
        // from the player's own info popup.
        if (text == "notice")
            _preview.Show<Popup_Clan>();
        else
            Popup_PlayerInfo.Open(MyPlayer.Get()!.id);
        _preview.Settle();
        foreach (var step in way)
        {
            _preview.Click(step);
            _preview.Settle();
        }
        var dialog = _preview.Host.Objects.FindFirst<Popup_Input>()!;
        dialog.input.Text = text;

        _connector.Refuses = true;
        dialog.OnOK();
        _preview.Settle();
        Assert.True(dialog.IsAlive, "the dialog was gone");
        Assert.Equal(text, dialog.input.Text);

        _connector.Refuses = false;
        dialog.OnOK();
        _preview.Test.StepUntil(() => !dialog.IsAlive, "the server had taken it");
    }

    /// <summary>Turns every result into a refusal, for a while.</summary>
    private sealed class StrictConnector(IConnector honest) : InterceptingConnector(honest)
    {
        public bool Refuses { get; set; }

        protected override void Pass(Packet packet, ILinkUser user)
        {
            // Only a packet with a non-zero id that opens to an IOutcome is changed. All else
            // arrives as sent, so the session goes on during refusals.
            if (!Refuses || packet.id == 0 || packet.Open() is not IOutcome outcome)
            {
                user.OnReceived(Writer.Write(packet));
                return;
            }
            outcome.status = StatusCode.FAILED;
            // Keeps the packet's id, so the refusal still answers the same request.
            user.OnReceived(Writer.Write((Message)outcome, packet.id));
        }
    }
}
