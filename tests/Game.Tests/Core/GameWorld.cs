/*
 * Starts a test host with the content found above the test's own folder, prepares the game on it
 * and enters a bare scene. Tests reach the host, the scene and the game manager through GameWorld,
 * and BareScene notes the events it hears.
 */
using Hubbub.Engine.Assets;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Tests.Core;

/// <summary>The game with its real content in a bare scene.</summary>
internal sealed class GameWorld : IDisposable
{
    public GameWorld()
    {
        Host = new TestHost(
            new HostOptions
            {
                ContentRoots = ContentLibrary.FoldersAbove(AppContext.BaseDirectory),
                ComponentAssemblies = GameSetup.ComponentAssemblies,
            }
        );
        GameSetup.Prepare(Host.Host);
        Scene = EnterScene();
    }

    public TestHost Host { get; }
    public BareScene Scene { get; private set; }
    public GameManager Game => GameManager.Get();

    public BareScene EnterScene() =>
        Scene = GameObject.CreateRectangle("scene").AddComponent<Canvas>().GameObject.AddComponent<BareScene>();

    /// <summary>What moves on the map stays where it begins.</summary>
    public void StandMap(string name)
    {
        ResourceManager.Get().Reload();
        // The scale remains 0 after this method, so a test that needs movement has to set it
        // again.
        Host.Host.Clock.Scale = 0;
        var load = Host.Host.Scenes.LoadAdditive(name);
        Host.StepUntil(() => load.IsOver, "the map stood");
        Host.StepSeconds(0.1f);
    }

    public void Dispose() => Host.Dispose();
}

internal sealed class BareScene : Scene_Base
{
    public List<GameEvent> Events { get; } = [];

    public void SetSystemRoot(Transform root) => SystemRoot = root;

    public override void HandleEvent(GameEvent e)
    {
        base.HandleEvent(e);
        // A copy is kept because the publisher uses event objects again after their dispatch.
        // Events that come while packets are gathered are left out.
        if (!gatheringPackets)
            Events.Add(new GameEvent(e));
    }
}
