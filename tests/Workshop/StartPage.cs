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
        foreach (var scene in Showcase.Scenes(Host.Current.Content))
        {
            if (!scene.StartsWith(Prefix, StringComparison.Ordinal)) continue;
            var button = entry.Clone(Transform, active: true);
            button.Label = scene[Prefix.Length..];
            button.Clicked.Add(() => Host.Current.Scenes.Load(scene));
        }
    }
}

/// <summary>Escape leads back to the start page, from any scene.</summary>
public sealed class BackKey : Component
{
    public static void Place() => Host.Current.Scenes.Keep(new GameObject("Back key").AddComponent<BackKey>().GameObject);

    protected override void OnUpdate()
    {
        if (Inputs.IsPressed(Key.Escape) && !Host.Current.Scenes.IsLoaded("Workshop")) Host.Current.Scenes.Load("Workshop");
    }
}
