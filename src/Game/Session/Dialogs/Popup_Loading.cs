using Hubbub.Engine.Rendering;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Covers the screen while the player waits: large with a picture and a tip, or as a small sign.</summary>
public sealed class Popup_Loading : UIPopup
{
    private const int TipCount = 5;

    /// <summary>The small form dims the scene only after this long, so that quick requests do not make the screen flicker.</summary>
    private const float DimDelay = 0.3f;

    public Text txtProgress = null!;
    public Text txtReason = null!;
    public Text tiptext = null!;
    public Bar sliderProgress = null!;
    public GameObject panelFull = null!;
    public List<Sprite> loadingimages = [];
    public Image centerimage = null!;
    public GameObject Big = null!;
    public GameObject Small = null!;
    public CanvasGroup canvasGroup = null!;
    public CanvasGroup dimmer = null!;

    public void Loading_Samll()
    {
        Big.SetActive(false);
        Small.SetActive(true);
        dimmer.Alpha = 0;
        DimLater();
    }

    /// <summary>Stays after all, when it was on its way out.</summary>
    public void Reset()
    {
        canvasGroup.KillTweens();
        if (!canvasGroup.BlocksPointer)
        {
            dimmer.Alpha *= canvasGroup.Alpha; // a scene that was getting light again does not go dark at once
            DimLater();
            txtReason.GameObject.SetActive(false); // it was that of the last wait
        }
        canvasGroup.Alpha = 1;
        canvasGroup.BlocksPointer = true;
        txtProgress.GameObject.SetActive(false);
    }

    /// <summary>Says in the small form what the player waits for.</summary>
    public void Explain(string reason)
    {
        txtReason.Text = reason;
        txtReason.GameObject.SetActive(true);
    }

    /// <param name="progress">From 0 to 1.</param>
    public void ShowProgress(float progress)
    {
        panelFull.SetActive(true);
        txtProgress.GameObject.SetActive(true);
        txtProgress.Text = $"{(int)(progress * 100)}%";
        sliderProgress.Value = progress;
    }

    public override void Hide(Action? callback)
    {
        canvasGroup.KillTweens();
        dimmer.KillTweens();
        canvasGroup.BlocksPointer = false; // the wait is over: the next click must not be lost
        canvasGroup.TweenAlpha(0, 0.5f).Unscaled().OnComplete(() => base.Hide(callback));
    }

    public void SelectLoadingImage()
    {
        if (loadingimages.Count > 0)
            centerimage.Sprite = loadingimages[Host.Current.Random.Next(loadingimages.Count)];
        SetTiptext();
    }

    public void SetTiptext() => tiptext.Text = $"Tip : {LocalizerUtility.L($"Game_Tip_{Host.Current.Random.Next(TipCount) + 1}")}";

    protected override void OnCreate()
    {
        base.OnCreate();
        Big.SetActive(true);
        Small.SetActive(false);
        txtProgress.GameObject.SetActive(false);
        panelFull.SetActive(false);
        SelectLoadingImage();
    }

    private void DimLater() => dimmer.TweenAlpha(1, 0.2f).Delay(DimDelay).Unscaled();
}
