using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Game.Tests.Session;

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
        for (var i = 0; i < 4; i++)
            _world.Click("Next");
        _world.Host.StepUntil(() => Tour == null, "the tour was over");
        Assert.NotNull(GameManager.Get().GetPopup<Popup_PVEMode>());
        Assert.False(Popup_LobbyTutorial.IsWanted);

        Return();
        _world.Host.StepUntil(() => Guide.Back.GameObject.ActiveInHierarchy, "the guide greeted him when he was back");
        var guide = Guide;
        for (var i = 0; i < guide.Steps.Length; i++)
            _world.Host.Click(new Vector2(640, 360));
        Assert.False(guide.GameObject.ActiveSelf);
        Return();
        _world.Host.StepSeconds(2);
        Assert.False(Guide.Back.GameObject.ActiveInHierarchy);

        void Return()
        {
            GameManager.Get().scene!.GoScene(Scenes.Lobby, forced: true);
            _world.Host.StepSeconds(0.5f);
        }
    }

    private Robbyguide Guide => _world.Host.Host.Objects.FindFirst<Robbyguide>()!;

    private static Popup_LobbyTutorial? Tour => GameManager.Get().GetPopup<Popup_LobbyTutorial>();
}
