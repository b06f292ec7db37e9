using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>In PvE, the player may leave the fighting to his unit as long as he stands still. The game remembers his wish.</summary>
[Rectangle]
public sealed class AutoAttackButton : Component
{
    private const string Key = "AutoAttack";

    private static readonly HostLocal<bool> On = new(static () => Preferences.GetInt(Key, 1) == 1);

    public Switch switchOn = null!;

    public static bool OnAutoAttack => On.Value;

    public void OnClickToButton(bool isOn)
    {
        GameManager.Get().Play_Check();
        On.Value = isOn;
        Preferences.Set(Key, isOn ? 1 : 0);
    }

    protected override void OnStart() => switchOn.SetWithoutNotify(OnAutoAttack);
}

/// <summary>The same in the town, for the first skill. It is off whenever the player comes there, and it has to be bought once.</summary>
[Rectangle]
public sealed class Panel_TownAutoAttackButton : Component
{
    public Switch switchOn = null!;

    public bool OnAutoAttack => GameObject.ActiveInHierarchy && switchOn.IsOn;

    protected override void OnCreate() => switchOn.Changed.Add(Offer);

    protected override void OnEnable() => switchOn.SetWithoutNotify(false);

    private void Offer(bool isOn)
    {
        if (!isOn || MyPlayer.Get()?.HasItem(ItemIDs.AUTO_ATTACK, checkUntilAt: false) != false)
            return;
        switchOn.SetWithoutNotify(false);
        var popup = GameManager.Get().SpawnPopup_Normal<Popup_BuyItem_AutoAttack>();
        popup?.Initialize(ResourceItem.Get(ItemIDs.AUTO_ATTACK)!, () => switchOn.SetWithoutNotify(true));
    }
}
