using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>In PvE, a unit can fight by itself as long as its player stands still. The game remembers the choice.</summary>
[Rectangle]
public sealed class AutoAttackButton : Component
{
    private const string Key = "AutoAttack";

    private static readonly HostLocal<bool> onAutoAttack = new(static () => Preferences.GetInt(Key, 1) == 1);

    public Switch switchOn = null!;

    public static bool OnAutoAttack => onAutoAttack.Value;

    public void OnClickToButton()
    {
        GameManager.Get().Play_Check();
        onAutoAttack.Value = !OnAutoAttack;
        Preferences.Set(Key, OnAutoAttack ? 1 : 0);
        RefreshAutoAttack();
    }

    public void RefreshAutoAttack() => switchOn.SetWithoutNotify(OnAutoAttack);

    protected override void OnStart() => RefreshAutoAttack();
}

/// <summary>The same in the town, for the first skill. It is off whenever it comes or goes.</summary>
[Rectangle]
public sealed class Panel_TownAutoAttackButton : Component
{
    private static readonly HostLocal<bool> onAutoAttack = new();

    public Switch switchOn = null!;

    /// <summary>Shows while it is on.</summary>
    public GameObject attackParticle = null!;

    public static bool OnAutoAttack => onAutoAttack.Value;

    public void Init()
    {
        onAutoAttack.Value = false;
        RefreshAutoAttack();
    }

    public void OnClickToButton()
    {
        GameManager.Get().Play_Check();
        onAutoAttack.Value = !OnAutoAttack;
        RefreshAutoAttack();
    }

    public void RefreshAutoAttack()
    {
        switchOn.SetWithoutNotify(OnAutoAttack);
        attackParticle.SetActive(OnAutoAttack);
    }

    protected override void OnEnable() => Init();

    protected override void OnDisable() => onAutoAttack.Value = false;
}
