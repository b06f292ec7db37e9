/*
 * Gives interface components one way to play sounds: the parameterless methods each pass a
 * constant from UISounds to PlayFX, which alone asks Sounds to play it.
 */
using Hubbub.Engine.Audio;

namespace Hubbub.Game.Core;

/// <summary>The names of the interface's standard sounds.</summary>
public static class UISounds
{
    public const string Click = "click";
    public const string ClickDefault = "SFX_UI_Click_Default";
    public const string Sub = "SFX_UI_Click_Sub";
    public const string Back = "SFX_UI_Back_Default";
    public const string Open = "SFX_UI_Popup_Open";
    public const string Close = "SFX_UI_Popup_Close";
    public const string Get = "SFX_UI_Acquire_Default";
    public const string Check = "SFX_UI_CheckBox_Defalut";
}

/// <summary>What panels, popups, cards and list cells share: the interface's sounds, callable from code and from layouts.</summary>
public abstract class UIComponent : Component
{
    /// <summary>
    /// A null or empty name plays nothing and gives the default PlayingSound, so an optional name
    /// needs no check by the caller.
    /// </summary>
    public PlayingSound PlayFX(string? name) => string.IsNullOrEmpty(name) ? default : Sounds.Play(name);

    /// <summary>
    /// Drops the PlayingSound, like the methods below; whoever needs it calls PlayFX.
    /// </summary>
    public void PlayClick() => PlayFX(UISounds.Click);

    public void PlayClick_Default() => PlayFX(UISounds.ClickDefault);

    public void Play_Sub() => PlayFX(UISounds.Sub);

    public void Play_Back() => PlayFX(UISounds.Back);

    public void Play_Open() => PlayFX(UISounds.Open);

    public void Play_Close() => PlayFX(UISounds.Close);

    public void Play_Get() => PlayFX(UISounds.Get);

    public void Play_Check() => PlayFX(UISounds.Check);
}
