using System.Globalization;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Units;

/// <summary>
/// The root of every unit's template: the parts that all have, whatever they look like. There is the body that walks, and above it the
/// name, the health and what it says.
/// </summary>
public sealed class UnitStarter : Component
{
    private const int LongestSay = 51,
        MostTicks = 20,
        HPOfTick = 10;
    private const float SaySeconds = 4.5f,
        Gap = 0.42f;

    public CharacterController charController = null!;
    public CharacterMotor motor = null!;
    public HumanCharacter charSystem = null!;
    public FPSController FPSmotor = null!;
    public CharacterFootStep footstep = null!;

    /// <summary>The eyes: what they see, and whatever the hands hold before them.</summary>
    public GameObject fpsView = null!;

    public GameObject redLight = null!;

    /// <summary>What its feet stir up when it runs.</summary>
    public ParticleSystem dust = null!;

    // Above it
    public WorldLabel label = null!;
    public Panel nametag = null!;
    public Image imgNametag = null!;
    public Text txtName = null!;
    public Text txtTitle = null!;
    public Text txtClanName = null!;
    public GameObject HPBar = null!;
    public Bar HPMask = null!;
    public Panel HPTicks = null!;
    public Panel HPTick = null!;
    public Text txtHpBar = null!;
    public WorldLabel panelSay = null!;
    public CanvasGroup groupSay = null!;
    public Text txtSay = null!;
    public Template prefabDamage = null!;

    /// <summary>The place of those who have finished a jump course.</summary>
    public Panel jumpMode_Rank = null!;

    // Who is who
    public Color plate;
    public Color zombiePlate;
    public Color allyHP;
    public Color enemyHP;

    /// <summary>First, second, third: whoever comes later gets no badge.</summary>
    public Color[] rankColors = [];

    private int _nametagID = -1;
    private bool _showsName,
        _showsPlate;

    protected override void OnCreate()
    {
        panelSay.SetActive(false);
        HPTick.SetActive(false);
    }

    /// <summary>Puts everything above the head of such a unit.</summary>
    public void PlaceAbove(ResourceUnit row)
    {
        label.Offset = panelSay.Offset = new Vector3(0, row.canvasHeight + Gap, 0);
        fpsView.Transform.LocalPosition = row.shotOffset;
    }

    public void ShowOrigin(string clanName, string title)
    {
        txtClanName.Text = clanName == "" ? "" : $"<{clanName}>";
        txtTitle.Text = title;
    }

    public void SetName(TUnit tunit, bool isZombie)
    {
        txtName.Text = GlobalUtility.ColorfyName(tunit.name, tunit.nameColor);
        nametag.Color = isZombie ? zombiePlate : plate;
        if (_nametagID == tunit.dataNametagID)
            return;
        _nametagID = tunit.dataNametagID;
        GameUtility.LayoutNametag(ResourceItem.Get(_nametagID) ?? ResourceItem.Get(ItemIDs.DEFAULT_NAMETAG), imgNametag, 0.5f);
    }

    /// <summary>While it speaks, the bubble takes the place of the name.</summary>
    public void ShowName(bool visible, bool withPlate)
    {
        (_showsName, _showsPlate) = (visible, withPlate);
        visible &= !panelSay.GameObject.ActiveSelf;
        nametag.SetActive(visible && withPlate);
        txtTitle.SetActive(visible && withPlate && txtTitle.Text != "");
        txtClanName.SetActive(visible && txtClanName.Text != "");
    }

    /// <param name="isSingle">One bar instead of a tick for every ten points; very many points share their ticks.</param>
    public void ShowHP(int hp, int maxHP, bool isAlly, bool isSingle, bool withNumber)
    {
        HPMask.SetActive(isSingle);
        HPTicks.SetActive(!isSingle);
        txtHpBar.SetActive(withNumber);
        if (withNumber)
            txtHpBar.Text = hp.ToString(CultureInfo.InvariantCulture);
        if (isSingle)
        {
            HPMask.FillColor = isAlly ? allyHP : enemyHP;
            HPMask.SetWithoutNotify(maxHP > 0 ? (float)hp / maxHP : 0);
        }
        else
            ShowTicks(hp, maxHP);
    }

    public void ShowRedLight(bool visible) => redLight.SetActive(visible);

    public void ShowJumpModeRank(long rank)
    {
        jumpMode_Rank.SetActive(rank >= 1 && rank <= rankColors.Length);
        if (!jumpMode_Rank.GameObject.ActiveSelf)
            return;
        jumpMode_Rank.Color = rankColors[rank - 1];
        jumpMode_Rank.Label = LocalizerUtility.L("JumpMode_Rank", rank);
    }

    /// <summary>Leaves nothing but the look of it: something else moves it from now on.</summary>
    public void AllDisable()
    {
        label.SetActive(false);
        foreach (
            Component part in (ReadOnlySpan<Component>)[GetComponent<MovableUnit>()!, charSystem, motor, footstep, charController, FPSmotor]
        )
            part.Enabled = false;
    }

    /// <summary>Shows a bubble with what it says. Players' texts come as they are; a long one is cut.</summary>
    public void Say(string text)
    {
        var letters = StringInfo.ParseCombiningCharacters(text);
        txtSay.Text = letters.Length > LongestSay ? text[..letters[LongestSay]] + "…" : text;
        groupSay.KillTweens();
        groupSay.Alpha = 1;
        panelSay.SetActive(true);
        ShowName(_showsName, _showsPlate);
        groupSay
            .TweenAlpha(0, 1)
            .Delay(SaySeconds)
            .OnComplete(() =>
            {
                panelSay.SetActive(false);
                ShowName(_showsName, _showsPlate);
            });
    }

    public void ShowDamageLabel(string text, Color color, bool isCritical) =>
        ObjectPoolManager
            .LoadGameObject(prefabDamage, Transform)!
            .GetComponent<DamageLabel>()!
            .Show(text, color, isCritical, label.Offset - Vector3.UnitY * 0.5f);

    private void ShowTicks(int hp, int maxHP)
    {
        var count = Math.Clamp(maxHP / HPOfTick, 1, MostTicks);
        var ticks = HPTicks.Transform.Children;
        while (ticks.Count <= count)
            Utility.Clone(HPTick.GameObject);
        for (var i = 1; i < ticks.Count; i++) // the first is their template
        {
            var tick = ticks[i].GameObject;
            tick.SetActive(i <= count);
            tick.GetComponent<Panel>()!.Alpha = (long)hp * count > (long)maxHP * (i - 1) ? 1 : 0.25f;
        }
    }
}
