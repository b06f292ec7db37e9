using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A circle that fills while the player's weapon is loaded again.</summary>
[Rectangle]
public sealed class Panel_Reloading : Component
{
    public Sweep imgCircle = null!;

    private Routine? _reload;

    public delegate void Callback();

    public bool reloading { get; private set; }

    /// <summary>A reload that still runs ends without its callback.</summary>
    public void Reload(float time, Callback? callback)
    {
        GameObject.SetActive(true);
        _reload?.Stop();
        _reload = GameManager.Get().scene!.Run(Fill(time, callback)); // the weapon is loaded also while the HUD is hidden
    }

    public void Cancel()
    {
        _reload?.Stop();
        reloading = false;
        GameObject.SetActive(false);
    }

    private IEnumerator<Wait?> Fill(float time, Callback? callback)
    {
        reloading = true;
        for (var elapsed = 0f; elapsed < time; elapsed += Time.Delta)
        {
            imgCircle.Amount = elapsed / time;
            yield return null;
        }
        _reload = null;
        Cancel();
        callback?.Invoke();
    }
}
