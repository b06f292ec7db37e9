using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

// Small pictures that fly over the screen.
public sealed partial class Scene_World
{
    private const float FlightSeconds = 1.1f,
        FadeDelay = 0.7f,
        FadeSeconds = 0.3f,
        LongestEffect = 3;

    /// <summary>Flies to the bar of quick slots when something is picked up.</summary>
    public Image fxItemTemplate = null!;

    public Panel_Items_QuickSlot panelQuickSlot = null!;

    /// <summary>Shows a copy of something on the screen.</summary>
    /// <param name="canvasPt">From the middle of the screen, in the pixels of the canvas.</param>
    /// <param name="time">Seconds until it goes; 0 for never.</param>
    public GameObject PlayFX(GameObject template, Vector2 canvasPt, float time = 0)
    {
        var copy = Utility.Clone(template);
        copy.Transform.LocalPosition = new Vector3(canvasPt, 0);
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
    private void PlayFXGetItem(WorldDropItem item)
    {
        if (GameManager.Get().isPopupOpening || Camera.Main?.WorldToScreen(item.Transform.Position) is not { Z: > 0 } screen)
            return;
        if (!GameObject.Rectangle!.TryFromScreen(new Vector2(screen.X, screen.Y), out var at))
            return;
        var flying = PlayFX(fxItemTemplate.GameObject, at, LongestEffect).GetComponent<Image>()!;
        flying.Sprite = item.picture.Sprite;
        flying.TweenAlpha(0, FadeSeconds).Delay(FadeDelay);
        Burst(flying.GameObject, FlightSeconds, FlightSeconds, panelQuickSlot.Transform.Position, Ease.CubicOut, 1, 1, local: false);
    }

    private static float Between(float from, float to) => float.Lerp(from, to, Random.Shared.NextSingle());
}
