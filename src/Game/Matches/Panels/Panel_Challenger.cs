using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The player's score beside that of a rival. The panel that shows it fills it.</summary>
[Rectangle]
public sealed class Panel_Challenger : Component
{
    private const float ShakeScale = 2,
        ShakeSeconds = 0.5f;

    public Text txtMyScore = null!;
    public GameObject panelOther = null!;
    public Image imgOtherFace = null!;
    public Text txtOtherScore = null!;
    public Text txtOtherName = null!;

    public void ShakeMyScore()
    {
        var score = txtMyScore.Transform;
        score.KillTweens();
        score.LocalScale = new Vector3(ShakeScale);
        score.TweenScale(1, ShakeSeconds);
    }
}
