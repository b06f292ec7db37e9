using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// What shows over the world for a moment: hits, warnings, and how far the player is with something that takes its time.
public sealed partial class Scene_Game
{
    private const float HitScale = 1.8f,
        HitShrinkSeconds = 0.2f,
        HitFadeSeconds = 0.3f,
        HitStaySeconds = 0.5f,
        PickupStaySeconds = 1.2f,
        PickupShrinkSeconds = 0.2f;

    public CanvasGroup txtHit = null!;

    public HudIndicatorManager hudIndicatorManager = null!;

    /// <summary>Stays hidden; the icon of what was picked up is a copy of it.</summary>
    public Image imgDropIcon = null!;

    // Zombies are near
    public CanvasGroup panelZombieBurst = null!;
    public Engine.Animation.Animator zombieBurstAnimator = null!;
    public GameObject goWarning = null!;

    public Panel_Reloading panelReloading = null!;

    // Fills by itself while the player holds still beside something
    public GameObject panelMapObjectActivating = null!;
    public Bar sliderMapObjectActivating = null!;
    public Panel_Activating_Event panelMapObjectActivating_Event = null!;

    // Is filled by whoever uses it
    public GameObject panelActivating = null!;
    public Sweep imgMyActivate = null!;

    public void ShowHitText(MovableUnit unit)
    {
        txtHit.SetActive(true);
        txtHit.GetComponent<OverUnit>()!.Follow(unit);
        txtHit.KillTweens();
        txtHit.Transform.KillTweens();
        txtHit.Transform.TweenScale(1, HitShrinkSeconds).From(HitScale);
        var fade = txtHit.TweenAlpha(1, HitFadeSeconds).From(0f);
        txtHit.TweenAlpha(1, HitStaySeconds).After(fade).OnComplete(() => txtHit.SetActive(false));
    }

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

    void IMatchScene.PointAt(MovableUnit attacker) =>
        hudIndicatorManager.Show(attacker.position - myPlayerUnit!.position, camera!.Transform);

    void IMatchScene.ShowReloading(float seconds, Action done) => panelReloading.Reload(seconds, done.Invoke);

    /// <summary>The screen's edge glows when zombies come near.</summary>
    /// <param name="strength">From 0 to 1.</param>
    public void ShowWarning(bool visible, float strength)
    {
        goWarning.SetActive(visible);
        panelZombieBurst.SetActive(visible);
        if (visible)
            panelZombieBurst.Alpha = zombieBurstAnimator.Speed = strength;
    }

    /// <summary>Shows how far something is, and says whether it is done.</summary>
    public bool UpdateActivate(float ratio)
    {
        panelActivating.SetActive(true);
        imgMyActivate.Amount = ratio;
        return ratio >= 1;
    }

    public void CancelActivate() => panelActivating.SetActive(false);

    private void ShowActivating(float seconds, string? key)
    {
        sliderMapObjectActivating.KillTweens();
        if (seconds <= float.Epsilon)
        {
            HideActivating();
            return;
        }
        sliderMapObjectActivating.Value = 0; // while nobody sees it, or it would roll back from the last time
        panelMapObjectActivating.SetActive(true);
        sliderMapObjectActivating.TweenValue(1, seconds).From(0f).Ease(Ease.Linear);
        panelMapObjectActivating.Get<Text>("Text")!.Text = LocalizerUtility.L(string.IsNullOrEmpty(key) ? "Panel_Activating" : key);
    }

    private void HideActivating()
    {
        panelMapObjectActivating.SetActive(false);
        panelMapObjectActivating_Event.GameObject.SetActive(false);
    }
}
