using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// What the button of a skill shows: the skill, how often it can be used, and how long it takes until it can be used again.
/// </summary>
public sealed class DpadSkillSlot : EventBehaviour
{
    private const string Signs = "Icons/";

    private static readonly Color Impossible = new(1, 0, 0, 1);

    /// <summary>Most skills have a picture, the plain ones a sign.</summary>
    public Image imgIcon = null!;

    public Icon icon = null!;
    public Sweep imgCooltime = null!;

    /// <summary>The seconds that are left.</summary>
    public Text txtCooltime = null!;

    /// <summary>Hangs over the corner while there is something to count.</summary>
    public Panel objCount = null!;

    public Text txtCount = null!;

    /// <summary>Covers a skill with charges while none is left.</summary>
    public GameObject objDisabled = null!;

    private int _skillDataID,
        _stackCount,
        _shownSeconds,
        _shownCount = int.MinValue;

    public ResourceSkill? skill { get; private set; }

    public int currentSkillStackCount { get; private set; }

    public void SetSkillDataID(int skillDataID)
    {
        if (skillDataID == _skillDataID)
            return;
        MyPlayerUnit.Get()?.ResetSkillCooling(_skillDataID);
        _skillDataID = skillDataID;
        Refresh();
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type is GameEventType.MY_UNIT_UPDATED or GameEventType.MY_ROOM_PLAYER_UPDATED or GameEventType.MY_ROOM_PLAYER_USE_ITEM)
            Refresh();
        else if (e.type == GameEventType.MY_SKILL_COOLTIME_STARTED)
            OnUpdate();
    }

    public override void Refresh()
    {
        skill = ResourceSkill.Get(_skillDataID);
        GameObject.SetActive(skill != null);
        if (skill == null)
            return;
        var unit = MyPlayerUnit.Get();
        _stackCount = (int)skill.stackCount.Get(unit?.GetWeaponLevel() ?? 1, 0);
        var isSign = skill.sprite.Name?.StartsWith(Signs, StringComparison.Ordinal) == true;
        icon.Shape = isSign ? skill.sprite.Name![Signs.Length..] : "";
        imgIcon.Sprite = isSign ? null : skill.sprite.Get();
        imgIcon.SetActive(!isSign);
        var isImpossible = skill.type == ResourceSkill.Type.PASSIVE || unit?.HasBuffByTag(Tag.CANNOT_USE_SKILL) == true;
        imgIcon.Color = icon.Color = isImpossible ? Impossible : null;
        _shownCount = int.MinValue; // the total may be another one
        if (_stackCount > 1)
            return;
        objDisabled.SetActive(false);
        ShowCount(skill.bulletItemID > 0 ? Room.Get()?.CountGameItemByDataID(skill.bulletItemID) ?? 0 : -1);
    }

    protected override void OnUpdate()
    {
        if (skill == null || MyPlayerUnit.Get() is not { } unit)
            return;
        if (_stackCount > 1)
        {
            currentSkillStackCount = unit.GetSkillStackCount(_skillDataID);
            ShowCount(currentSkillStackCount);
            objDisabled.SetActive(currentSkillStackCount < 1);
        }
        var share = unit.GetSkillCooling(_skillDataID);
        imgCooltime.Amount = share;
        var isReady = _stackCount > 1 && currentSkillStackCount > 0;
        ShowWait(isReady ? 0 : (int)MathF.Ceiling(share * unit.GetSkillCoolTime(_skillDataID)));
    }

    /// <summary>The seconds take the picture's place. While a charge is left there is nothing to wait for.</summary>
    private void ShowWait(int seconds)
    {
        imgIcon.Alpha = icon.Alpha = seconds > 0 ? 0.12f : 1;
        if (seconds == _shownSeconds)
            return;
        _shownSeconds = seconds;
        txtCooltime.Text = seconds > 0 ? seconds.ToString(CultureInfo.InvariantCulture) : "";
    }

    /// <param name="count">Below zero for nothing to count.</param>
    private void ShowCount(int count)
    {
        if (count == _shownCount)
            return;
        _shownCount = count;
        objCount.SetActive(count >= 0);
        txtCount.Text = _stackCount > 1 ? $"{count}/{_stackCount}" : count.ToString(CultureInfo.InvariantCulture);
    }
}
