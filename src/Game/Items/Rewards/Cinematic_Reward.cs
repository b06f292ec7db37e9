using Hubbub.Engine.Animation;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>
/// The cut-scene before the items of a draw are revealed. Its animation says where it waits for a click, when it can be skipped and
/// when it is over.
/// </summary>
public sealed class Cinematic_Reward : Cinematic_Base
{
    private const float FadeSeconds = 0.5f;

    public Animator? animator;
    public Canvas? canvas;
    public Button buttonSkip = null!;
    public Text textTouch = null!;
    public string startSoundName = "";
    public string nextSoundName = "";
    public string endSoundName = "";
    public Gacha_Type GachaType;

    /// <summary>Films the stage for <see cref="picture"/>, which covers the menus.</summary>
    public Camera camera = null!;

    public RawImage picture = null!;

    private Action? callbackFinish;
    private string nextClip = "";
    private bool onFinish;
    private Tween _fade;

    public Canvas Canvas => canvas!;

    /// <summary>Starts the cut-scene of a bought row; null when it has none.</summary>
    /// <param name="isGreat">Takes the row's other template.</param>
    public static Cinematic_Reward? Spawn(ResourceItem? bought, bool isGreat) =>
        bought?.prefab.Get() is { } usual ? Spawn<Cinematic_Reward>(isGreat ? bought.prefab_other.Get() : usual) : null;

    public override void Initialize()
    {
        ShowCanvas();
        GameManager.Get().PlayFX(startSoundName);
        animator!.SetTrigger("play_1");
        buttonSkip.SetActive(false);
        _fade.Kill();
        textTouch.Color = Color.Clear;
        nextClip = "";
        onFinish = false;
    }

    public override void Release()
    {
        Canvas.SetActive(false);
        Canvas.Transform.SetParent(Transform);
    }

    public void Initialize(Action callbackFinish)
    {
        this.callbackFinish = callbackFinish;
        LobbyScene.Current?.SetUnitVisible(false);
    }

    public void OnAnimatorEvent_Next(string nextClip)
    {
        this.nextClip = nextClip;
        FadePrompt(Color.White);
    }

    public void OnAnimatorEvent_Skip() => buttonSkip.SetActive(true);

    public void OnEndSound() => GameManager.Get().PlayFX(endSoundName);

    public void OnClickToScreen() => OnNext();

    public void OnClickToSkip()
    {
        OnSkip();
        GameManager.Get().StopFX(nextSoundName, 0);
    }

    /// <summary>Goes on, if the animation waits for that.</summary>
    public void OnNext()
    {
        if (nextClip == "" || onFinish)
            return;
        GameManager.Get().PlayFX(nextSoundName);
        animator!.Play(nextClip);
        FadePrompt(Color.Clear);
        nextClip = "";
    }

    public void OnSkip()
    {
        if (onFinish)
            return;
        animator!.SetTrigger("Trigger_Skip");
        buttonSkip.SetActive(false);
    }

    public void OnFinish()
    {
        if (onFinish)
            return;
        onFinish = true;
        buttonSkip.SetActive(false);
        FadePrompt(Color.Clear);
        callbackFinish?.Invoke();
        LobbyScene.Current?.SetUnitVisible(true);
        LobbyScene.Current?.RefreshShop();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        animator ??= GetComponent<Animator>();
        canvas ??= GameObject.GetComponentInChildren<Canvas>(includeInactive: true);
    }

    // Among the popups it covers the shop and stays below alerts and the loading overlay.
    private void ShowCanvas()
    {
        picture.GameObject.GetOrAddComponent<WindowFilm>().Show([camera]);
        Canvas.SetActive(false);
        if (GameManager.Get().scene.OrNull()?.PopupRoot is { } popups)
        {
            Canvas.Transform.SetParent(popups, keepWorldPlacement: false);
            GameObjectManager.ObjectInitialize(Canvas.GameObject);
            Canvas.GameObject.Rectangle!.Stretch();
        }
        Canvas.SetActive(true);
    }

    private void FadePrompt(Color to)
    {
        _fade.Kill();
        _fade = textTouch.TweenColor(to, FadeSeconds);
    }
}
