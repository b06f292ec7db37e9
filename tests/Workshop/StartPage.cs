using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>A button for every scene of the workshop.</summary>
public sealed class StartPage : Column
{
    private const string Prefix = "Workshop_";

    public Button entry = null!;

    protected override void OnStart()
    {
        foreach (var scene in Screens.Scenes)
        {
            if (!scene.StartsWith(Prefix, StringComparison.Ordinal))
                continue;
            var button = entry.Clone(Transform, active: true);
            button.Label = scene[Prefix.Length..];
            button.Clicked.Add(() => Host.Current.Scenes.Load(scene));
        }
    }
}

/// <summary>Escape leads back to the start page. Scenes of the game close their popups first and go back by themselves.</summary>
public sealed class BackKey : Component
{
    public static void Place() => Host.Current.Scenes.Keep(new GameObject("Back key").AddComponent<BackKey>().GameObject);

    public static void Leave()
    {
        if (!Host.Current.Scenes.IsLoaded("Workshop"))
            Host.Current.Scenes.Load("Workshop");
    }

    protected override void OnUpdate()
    {
        if (Inputs.IsPressed(Key.Escape) && !GameManager.Get().scene.IsAlive())
            Leave();
    }
}
