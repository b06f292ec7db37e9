using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Items;

/// <summary>An offered item: its picture, the colour and the dots of its grade, and a number.</summary>
[Rectangle]
public sealed class CardFace : Component
{
    public Image picture = null!;
    public Dots dots = null!;

    /// <summary>The level, or the number of pieces.</summary>
    public Text note = null!;

    public void Show(int grade, Sprite? sprite, string text)
    {
        GradeColors.Paint(GetComponent<Panel>()!, grade);
        dots.Count = grade + 1;
        dots.Color = GradeColors.Edge(grade);
        picture.Sprite = sprite;
        note.Text = text;
        note.Transform.Parent!.GameObject.SetActive(grade > 0 || text != "");
    }
}
