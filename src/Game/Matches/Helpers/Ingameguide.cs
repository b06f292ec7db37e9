using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>Explains the controls over the first match, and never again.</summary>
[Rectangle]
public sealed class Ingameguide : Component
{
    public const string Key = "IngameHelp";

    public GameObject Back = null!;

    /// <summary>For players without keys.</summary>
    public GameObject touchHint = null!;

    /// <summary>It opens as soon as the map can be seen, over whatever opens before.</summary>
    public static bool IsDue => Preferences.GetInt(Key) == 0;

    /// <summary>The player sees a map for the first time.</summary>
    public void Initalize()
    {
        if (!IsDue)
        {
            ActiveOff();
            return;
        }
        Preferences.Set(Key, 1);
        Preferences.Flush();
        touchHint.SetActive(Host.Current.Input.UsesTouch);
        Back.SetActive(true);
    }

    public void ActiveOff() => GameObject.SetActive(false);

    protected override void OnCreate() => Back.SetActive(false);
}
