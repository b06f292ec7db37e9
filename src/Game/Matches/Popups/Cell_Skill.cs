using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A skill to take along. The chosen one has its name on a bright plate.</summary>
public sealed class Cell_Skill : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!,
        txtChosenName = null!;
    public GameObject objChosen = null!;
    public KeyCap keyCap = null!;

    public void Show(ResourceSkill? skill)
    {
        txtName.Text = txtChosenName.Text = skill?.name ?? "";
        imgIcon.Sprite = skill?.sprite;
    }
}
