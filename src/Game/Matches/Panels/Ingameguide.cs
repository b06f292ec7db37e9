using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>Explains the controls over the first match, and never again.</summary>
[Rectangle]
public sealed class Ingameguide : Component
{
    public const string Key = "IngameHelp";

    public GameObject Back = null!;

    /// <summary>For fingers, where the view can be turned.</summary>
    public GameObject swipeHint = null!;

    /// <summary>It opens as soon as the map can be seen, over whatever opens before.</summary>
    public static bool IsDue => Preferences.GetInt(Key) == 0;

    /// <summary>The guide is open or about to open. Nothing else explains anything meanwhile.</summary>
    public static bool IsBeforePlayer => Scene_Game.Get() is { } scene && (IsDue || scene.guide.Back.ActiveInHierarchy);

    /// <summary>The player sees a map for the first time.</summary>
    public void Initalize()
    {
        if (!IsDue)
        {
            GameObject.SetActive(false);
            return;
        }
        Preferences.Set(Key, 1);
        Preferences.Flush();
        swipeHint.SetActive(Room.Get()?.isPVEMode != true); // the camera looks down on a kitchen
        Back.SetActive(true);
    }

    public void ActiveOff()
    {
        GameObject.SetActive(false);
        Scene_Game.Get()?.RefreshController(); // the keys to walk with show now
    }

    protected override void OnCreate() => Back.SetActive(false);
}
