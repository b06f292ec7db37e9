using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Names a skill beside its key until the player has used it: the picture on its button does not say what it does. While a map is being built
/// the buttons for that are in its place.
/// </summary>
public sealed class SkillHint : Component
{
    private static readonly HostLocal<HashSet<ResourceSkill>> _known = new(static () => []);

    public DpadSkillSlot slot = null!;
    public GameObject line = null!;
    public Text txtName = null!;

    protected override void OnUpdate()
    {
        var skill = slot.IsActiveAndEnabled && slot.skill?.type != ResourceSkill.Type.PASSIVE ? slot.skill : null;
        if (skill != null && MyPlayerUnit.Get()?.GetSkillCooling(skill.id) > 0)
            _known.Value.Add(skill);
        var isNeeded = skill != null && !_known.Value.Contains(skill) && Room.Get()?.isBuilding != true;
        line.SetActive(isNeeded);
        if (isNeeded)
            txtName.Text = skill!.name;
    }
}
