using Hubbub.Engine.Input;
using Hubbub.Game.Account;
using Hubbub.Game.Core;
using Hubbub.Game.Lobby;
using Hubbub.Game.Tests.Account;

namespace Hubbub.Game.Tests.Lobby;

public sealed class FirstVisitTests : IDisposable
{
    private readonly SignInWorld _world = new(withLobby: true);

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ANewcomerIsShownTheWayToAMatchOnce()
    {
        _world.SignUp("Otter");
        _world.Tap(isNewcomer: true);
        _world.Host.StepUntil(() => Tour is { contents.ActiveSelf: true }, "the tour began behind the news");
        _world.Host.StepSeconds(1);
        _world.Host.Press(Key.Escape);
        _world.Click("Shop"); // lies in the dark
        Assert.Null(SignInWorld.Alert);

        _world.Click("Play");
        _world.Click("Next");
        _world.Click("Kitchen Wars");
        for (var i = 0; i < 4; i++) _world.Click("Next");
        _world.Host.StepUntil(() => Tour == null, "the tour was over");
        Assert.NotNull(GameManager.Get().GetPopup<Popup_PVEMode>());
        Assert.False(Popup_LobbyTutorial.IsWanted);
        Assert.True(_world.Host.Host.Preferences.Has($"Lobby_Tutorial_Clear_{MyPlayer.Get()!.id}"));
    }

    private static Popup_LobbyTutorial? Tour => GameManager.Get().GetPopup<Popup_LobbyTutorial>();
}
