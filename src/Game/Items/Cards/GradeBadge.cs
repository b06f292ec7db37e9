using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>A grade by its name, its colour and its dots.</summary>
[Rectangle]
public sealed class GradeBadge : Component
{
    public Text textGrade = null!;
    public Dots dots = null!;

    public void Show(int grade)
    {
        GetComponent<Panel>()!.Color = GradeColors.Edge(grade);
        (textGrade.Text, dots.Count) = (LocalizerUtility.L($"Grade_{grade}"), grade + 1);
    }
}
