using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Names a skill beside its key until the player has used it: the picture on its button does not say what it does. While the player builds,
/// other buttons stand there.
/// </summary>
public sealed class SkillHint : Component
{
    private static readonly HostLocal<HashSet<ResourceSkill>> _known = new(static () => []);

    public DpadSkillSlot slot = null!;
    public GameObject line = null!;
    public Text txtName = null!;

    protected override void OnUpdate()
    {
        var unit = MyPlayerUnit.Get();
        var isUsable = slot.IsActiveAndEnabled && unit?.tunit.dead != true && slot.skill?.type != ResourceSkill.Type.PASSIVE;
        var skill = isUsable ? slot.skill : null;
        if (skill != null && unit?.GetSkillCooling(skill.id) > 0)
            _known.Value.Add(skill);
        var isNeeded = skill != null && !_known.Value.Contains(skill) && Room.Get()?.isBuilding != true;
        line.SetActive(isNeeded);
        if (isNeeded)
            txtName.Text = skill!.name;
    }
}
