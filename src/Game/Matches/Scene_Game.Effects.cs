using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// What shows for a moment, and keeps nothing.
public sealed partial class Scene_Game
{
    private const float PickupStaySeconds = 1.2f,
        PickupShrinkSeconds = 0.2f;

    /// <summary>Stays hidden; the icon of what was picked up is a copy of it.</summary>
    public Image imgDropIcon = null!;

    // Is filled by its callers
    public GameObject panelActivating = null!;
    public Sweep imgMyActivate = null!;

    public void PlayGetDropItem(Sprite? sprite)
    {
        var icon = imgDropIcon.Clone(imgDropIcon.Transform.Parent, active: true);
        icon.Sprite = sprite;
        icon.Transform.TweenScale(0, PickupShrinkSeconds).Delay(PickupStaySeconds).OnComplete(() => icon.GameObject.Destroy());
    }

    /// <summary>Flings something along a random curve, and removes it at the end.</summary>
    public static void Burst(
        GameObject ob,
        float minDuration,
        float maxDuration,
        Vector3 to,
        Ease easing,
        float minScale,
        float maxScale,
        bool local
    )
    {
        var start = local ? ob.Transform.LocalPosition : ob.Transform.Position;
        var middle = new Vector3(Between(start.X / 2, to.X / 2), Between(start.Y / 2, to.Y / 2), 0);
        var scale = Between(minScale, maxScale);
        ob.Transform.LocalScale = new Vector3(scale, scale, 1);
        ob.Transform.TweenAlong(Route.Through(middle, to), Between(minDuration, maxDuration), local)
            .Ease(easing)
            .OnComplete(() => ob.Destroy());

        static float Between(float least, float most) => float.Lerp(least, most, Host.Current.Random.NextSingle());
    }

    /// <summary>Shows how far something is, and says whether it is done.</summary>
    public bool UpdateActivate(float ratio)
    {
        panelActivating.SetActive(true);
        imgMyActivate.Amount = ratio;
        return ratio >= 1;
    }

    public void CancelActivate() => panelActivating.SetActive(false);
}
