using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Where a control keeps the place that the player gave it.</summary>
public enum KeyPosType
{
    KeyPos_LPad,
    KeyPos_RPad_1,
    KeyPos_RPad_2,
    KeyPos_RPad_3,
}

/// <summary>Where the player wants the controls of a match, and how he wants them. An upright screen has places of its own.</summary>
public static class ControlLayout
{
    /// <summary>Puts a control there, as large as the player wants it. One that he never moved stays where it is.</summary>
    public static void Arrange(RectTransform area, KeyPosType control)
    {
        var place = area.AnchoredPosition;
        area.AnchoredPosition = new Vector2(
            Preferences.GetFloat(KeyOf('X', control), place.X),
            Preferences.GetFloat(KeyOf('Y', control), place.Y)
        );
        Dress(area, control);
    }

    /// <summary>Its size, and whether the pad has a plate below its knob.</summary>
    public static void Dress(RectTransform area, KeyPosType control)
    {
        var (isPad, game) = (control == KeyPosType.KeyPos_LPad, GameManager.Get());
        area.LocalScale = Vector3.One * (isPad ? game.GetLKeyScale() : game.GetRKeyScale());
        if (isPad)
            area.GameObject.GetComponent<Graphic>()!.Alpha = game.LKeyType == 1 ? 1 : 0;
    }

    public static void Keep(RectTransform area, KeyPosType control)
    {
        Preferences.Set(KeyOf('X', control), area.AnchoredPosition.X);
        Preferences.Set(KeyOf('Y', control), area.AnchoredPosition.Y);
    }

    private static string KeyOf(char axis, KeyPosType control) => $"Key{axis}_{control}{(Host.Current.Interface.IsTall ? "_Tall" : "")}";
}
