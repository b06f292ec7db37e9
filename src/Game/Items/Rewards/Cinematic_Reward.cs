using Hubbub.Engine.Animation;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>
/// The little scene before a capsule's content is uncovered. It plays on a stage of its own, and its animation says where it waits for a touch,
/// when it can be skipped and when it is over.
/// </summary>
public sealed class Cinematic_Reward : GameObjectPool, IStandIn
{
    private const float FadeSeconds = 0.5f;

    public Animator animator = null!;
    public Canvas canvas = null!;

    /// <summary>Looks at the stage, and where one sees that.</summary>
    public Camera camera = null!;

    public RawImage picture = null!;
    public Button buttonSkip = null!;
    public Text textTouch = null!;
    public string startSoundName = "",
        nextSoundName = "",
        endSoundName = "";

    private Action? callbackFinish;
    private string nextClip = "";
    private bool onFinish;

    /// <summary>Plays the scene of what was bought, and then shows what came out; false when it has none. Good things have a better one.</summary>
    /// <param name="again">The machine, if the player may want another turn.</param>
    public static bool Play(ResourceItem? bought, IReadOnlyList<TItem> items, ResourceItem? again)
    {
        var isGreat = items.Any(static item => item.GetData() is { grade: > 1 });
        if (bought == null || ((isGreat ? bought.prefab_other.Get() : null) ?? bought.prefab.Get()) is not { } template)
            return false;
        if (
            ObjectPoolManager.LoadGameObject(template, GameManager.Get().scene.OrNull()?.Transform)?.GetComponent<Cinematic_Reward>()
            is not { } scene
        )
            return false;
        scene.Initialize(() =>
        {
            var reward = Popup_ItemReward.Open(items, again, isGreat, scene.canvas.Transform);
            if (reward == null)
                scene.Hide();
            else
                reward.AddCallback_Hide(_ => scene.Hide());
        });
        return true;
    }

    public override void Initialize()
    {
        GameManager.Get().PlayFX(startSoundName);
        var size = Host.Current.Display.Size;
        if (camera.Target?.Width != size.Width || camera.Target.Height != size.Height)
            picture.Texture = camera.Target = new RenderTexture(size.Width, size.Height);
        animator.SetTrigger("play_1");
        buttonSkip.SetActive(false);
        textTouch.Color = Color.Clear;
        (nextClip, onFinish) = ("", false);
    }

    public override void Release() => callbackFinish = null;

    public void Initialize(Action callbackFinish)
    {
        this.callbackFinish = callbackFinish;
        LobbyScene.Current?.SetUnitVisible(false);
    }

    // What the animation calls
    public void OnAnimatorEvent_Next(string nextClip)
    {
        this.nextClip = nextClip;
        textTouch.TweenColor(Color.White, FadeSeconds);
    }

    public void OnAnimatorEvent_Skip() => buttonSkip.SetActive(true);

    public void OnEndSound() => GameManager.Get().PlayFX(endSoundName);

    public void OnFinish()
    {
        if (onFinish)
            return;
        onFinish = true;
        buttonSkip.SetActive(false);
        callbackFinish?.Invoke();
        LobbyScene.Current?.SetUnitVisible(true);
        LobbyScene.Current?.RefreshShop();
    }

    /// <summary>Goes on, if the scene waits for that.</summary>
    public void OnClickToScreen()
    {
        if (nextClip == "" || onFinish)
            return;
        GameManager.Get().PlayFX(nextSoundName);
        animator.Play(nextClip);
        textTouch.TweenColor(Color.Clear, FadeSeconds);
        nextClip = "";
    }

    public void OnClickToSkip()
    {
        if (onFinish)
            return;
        animator.SetTrigger("Trigger_Skip");
        buttonSkip.SetActive(false);
        GameManager.Get().StopFX(nextSoundName, 0);
    }

    public void FillWithStandIns() => Initialize();
}
