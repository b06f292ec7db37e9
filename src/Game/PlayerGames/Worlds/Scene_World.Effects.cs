using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

// Small pictures that fly over the screen.
public partial class Scene_World
{
    private const float FlightSeconds = 1.1f,
        FadeDelay = 0.7f,
        FadeSeconds = 0.3f,
        LongestEffect = 3,
        PickUpPause = 0.08f;

    /// <summary>Flies to the bar of quick slots when something is picked up.</summary>
    public Image fxItemTemplate = null!;

    public Panel_Items_QuickSlot panelQuickSlot = null!;

    /// <summary>Shows a copy of something on the screen.</summary>
    /// <param name="mousePos">A pixel of the screen.</param>
    /// <param name="canvasPt">Counts without that one: from the middle of the screen, in the pixels of the canvas.</param>
    /// <param name="time">Seconds until it goes; 0 for never.</param>
    public GameObject PlayFX(GameObject template, Vector2? mousePos = null, Vector2? canvasPt = null, float time = 0)
    {
        var copy = Utility.Clone(template);
        if (mousePos is { } pixel)
            copy.Transform.Position = new Vector3(pixel, 0);
        else if (canvasPt is { } point)
            copy.Transform.LocalPosition = new Vector3(point, 0);
        else
        {
            copy.Transform.SetParent(Transform, keepWorldPlacement: false);
            copy.Transform.LocalPosition = Vector3.Zero;
        }
        if (time > 0)
            this.Run(() => copy.OrNull()?.Destroy(), time);
        return copy;
    }

    /// <summary>Throws something on a bow to another place, where it disappears. Returns how long that takes.</summary>
    public float Burst(
        GameObject thrown,
        float minDuration,
        float maxDuration,
        Vector3 to,
        Ease easing,
        float minScale,
        float maxScale,
        bool local
    )
    {
        var duration = Between(minDuration, maxDuration);
        var from = local ? thrown.Transform.LocalPosition : thrown.Transform.Position;
        var middle = new Vector3(Between(from.X, to.X), Between(from.Y, to.Y), 0);
        thrown.Transform.LocalScale = Vector3.One * Between(minScale, maxScale);
        thrown.Transform.TweenAlong(Route.Through(middle, to), duration, local).Ease(easing).OnComplete(() => thrown.Destroy());
        return duration;
    }

    /// <summary>What was picked up flies to where the player will find it.</summary>
    public void PlayFXGetItem(Vector2? mousePos, Vector2? canvasPt, int count, float delayPerCount, Sprite? picture = null)
    {
        if (GameManager.Get().isPopupOpening)
            return;
        for (var i = 0; i < count; i++)
            this.Run(() => FlyToQuickSlots(mousePos, canvasPt, picture), i * delayPerCount);
    }

    /// <summary>None behind the camera.</summary>
    private Vector2? CanvasPointOf(Vector3 place) =>
        Camera.Main?.WorldToScreen(place) is { Z: > 0 } screen
        && GameObject.Rectangle!.TryFromScreen(new Vector2(screen.X, screen.Y), out var at)
            ? at
            : null;

    private void FlyToQuickSlots(Vector2? mousePos, Vector2? canvasPt, Sprite? picture)
    {
        var flying = PlayFX(fxItemTemplate.GameObject, mousePos, canvasPt, LongestEffect).GetComponent<Image>()!;
        flying.Transform.SetParent(Transform, keepWorldPlacement: true);
        flying.Sprite = picture ?? flying.Sprite;
        flying.TweenAlpha(0, FadeSeconds).Delay(FadeDelay);
        Burst(flying.GameObject, FlightSeconds, FlightSeconds, panelQuickSlot.Transform.Position, Ease.CubicOut, 1, 1, local: false);
    }

    private static float Between(float from, float to) => float.Lerp(from, to, Host.Current.Random.NextSingle());
}
