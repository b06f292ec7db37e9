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
        MaxTicks = 20,
        HPOfTick = 10;
    private const int FirstSayOrder = 10;
    private const float SayAlpha = 0.9f;
    private const float PVELabelScale = 2.5f;

    /// <summary>Above the name and the health, which would cover the number.</summary>
    private const float DamageHeight = 0.2f;

    private const float GapAboveHead = 0.42f;

    /// <summary>Also as a zombie: what hangs over the player's own unit stays where it is.</summary>
    private const float HeightOfOwnLabelInPVE = 3;

    /// <summary>Of the bars of monsters, of which many come at once. The bar of a boss is twice as large.</summary>
    private const float PVEBarScale = 0.5f;
    private const float BalloonTailScale = 0.1f;

    /// <summary>How far a tail reaches into its balloon, to cover the rim.</summary>
    private const float BalloonTailOverlap = 5;

    public CharacterController charController = null!;
    public CharacterMotor motor = null!;
    public CharacterSystem charSystem = null!;
    public FPSController FPSmotor = null!;
    public CharacterFootStep footstep = null!;

    /// <summary>By this it is noticed from afar. It is in nobody's way, and nothing hits it.</summary>
    public Collider presence = null!;

    /// <summary>The eyes: what they see, and whatever the hands hold before them.</summary>
    public GameObject fpsView = null!;

    /// <summary>Weapons aim along it in every view.</summary>
    public Camera fpsCamera = null!;

    /// <summary>Nobody is in a builder's way, so friends may hang in the air right before the eyes.</summary>
    public NearUnitFade nearFade = null!;

    public ItemSticker itemFPSItemView = null!;
    public List<string> humanFootsteps = [];
    public List<string> zombieFootsteps = [];

    /// <summary>At its feet. The model's shadow shows while this is active.</summary>
    public GameObject shadow = null!;

    public GameObject redLight = null!;
    public GameObject imgEnemyMark = null!;

    /// <summary>Its marker on the small map, unless its row has another.</summary>
    public Sprite? iconCircle;

    // Above it
    public WorldLabel label = null!;
    public CanvasGroup groupLabel = null!;
    public Panel nametag = null!;
    public Image imgNametag = null!;
    public Text txtName = null!;
    public GameObject plateTitle = null!;
    public Text txtTitle = null!;
    public GameObject plateClan = null!;
    public Text txtClanName = null!;
    public GameObject HPBar = null!;
    public Bar HPMask = null!;
    public Panel HPTicks = null!;
    public Panel HPTick = null!;
    public Text txtHpBar = null!;
    public WorldLabel panelSay = null!;
    public CanvasGroup groupSay = null!;
    public Image imgChatBalloon = null!;
    public Image imgChatBalloonTail = null!;
    public Text txtSay = null!;
    public Template prefabDamage = null!;

    /// <summary>The place of those who have finished a jump course.</summary>
    public Panel jumpMode_Rank = null!;

    // Who is who
    public Color plate;
    public Color zombiePlate;
    public Color allyHP;
    public Color enemyHP;

    /// <summary>First, second, third: later ones get no badge.</summary>
    public Color[] rankColors = [];

    private static readonly HostLocal<int> sortingSay = new();

    private string? _name;
    private uint _nameColor;
    private ResourceItem? resNametag;
    private ResourceItem? resChatBalloon;
    private bool _isNametagLaidOut;
    private Color? _plainBalloon;
    private Vector2 _barSize;
    private Vector2 _tickSize;
    private float _hpScale = 1;

    /// <summary>Of what hangs above a low hat.</summary>
    private float _height;

    /// <summary>The last one. What the player does to a foe comes so fast that older numbers would only hide it.</summary>
    private DamageLabel? _damage;

    [RuntimeState]
    public MovableUnit unit { get; set; } = null!;

    protected override void OnCreate()
    {
        panelSay.SetActive(false);
        jumpMode_Rank.SetActive(false);
        HPTick.SetActive(false);
        _plainBalloon = panelSay.Color;
        _barSize = HPMask.GameObject.Rectangle!.Size;
        _tickSize = HPTick.GameObject.Rectangle!.Size;
    }

    /// <summary>Puts everything above the head of such a unit.</summary>
    public void PlaceAbove(ResourceUnit row, bool isPVE)
    {
        _height =
            !isPVE ? row.canvasHeight + GapAboveHead
            : unit.isLocalPlayer ? HeightOfOwnLabelInPVE
            : row.canvasHeight; // seen from above, a gap would look far larger, and nobody would know whose bar it is
        MakeRoomForHat(0);
        _hpScale =
            !isPVE ? row.hpScale
            : unit.isLocalPlayer || Host.Current.Input.UsesTouch ? 1
            : row.hpScale * PVEBarScale;
        fpsView.Transform.LocalPosition = row.shotOffset;
    }

    /// <param name="room">How much higher everything has to hang than without the hat.</param>
    public void MakeRoomForHat(float room) => label.Offset = panelSay.Offset = new Vector3(0, _height + room, 0);

    public void ShowOrigin(string clanName, string title)
    {
        txtClanName.Text = clanName == "" ? "" : $"<{clanName}>";
        txtTitle.Text = title;
    }

    public void SetName(TUnit tunit, bool isZombie)
    {
        if (tunit.name != _name || tunit.nameColor != _nameColor) // most records only bring something else
        {
            _name = tunit.name;
            _nameColor = tunit.nameColor;
            txtName.Text = GlobalUtility.ColorfyName(_name, _nameColor);
        }
        nametag.Color = isZombie ? zombiePlate : plate;
        var row = ResourceItem.Get(tunit.dataNametagID) ?? ResourceItem.Get(ItemIDs.DEFAULT_NAMETAG);
        _isNametagLaidOut &= row == resNametag;
        resNametag = row;
    }

    /// <summary>A row without pictures leaves the plain balloon.</summary>
    public void SetChatBalloon(int itemID)
    {
        var row = ResourceItem.Get(itemID) ?? ResourceItem.Get(ItemIDs.DEFAULT_CHAT_BALLOON);
        if (row == resChatBalloon)
            return;
        resChatBalloon = row;
        imgChatBalloon.Sprite = row?.chatBalloonSprite.Get() is { } frame ? Sliced(frame) : null;
        imgChatBalloon.SetActive(imgChatBalloon.Sprite != null);
        var tail = imgChatBalloonTail.Sprite = row?.chatBalloonTailSprite.Get();
        imgChatBalloonTail.SetActive(tail != null);
        panelSay.Color = imgChatBalloon.Sprite == null ? _plainBalloon : Color.Clear; // its tail still keeps the room for the picture's
        if (tail == null)
            return;
        var place = imgChatBalloonTail.GameObject.Rectangle!;
        place.Size = tail.Area.Size * BalloonTailScale;
        place.AnchoredPosition = new Vector2(0, BalloonTailOverlap);
    }

    public void ShowName(bool visible, bool withPlate)
    {
        nametag.SetActive(visible && withPlate);
        plateTitle.SetActive(visible && withPlate && txtTitle.Text != "");
        plateClan.SetActive(visible && txtClanName.Text != "");
        panelSay.StandsOn = unit.isLocalPlayer && !Host.Current.Input.UsesTouch ? null : label; // at a desk nobody sees the own name
        if (_isNametagLaidOut || !nametag.GameObject.ActiveInHierarchy)
            return; // of many units nobody ever sees the name
        GameUtility.LayoutNametag(resNametag, imgNametag, 0.5f);
        _isNametagLaidOut = true;
    }

    public void ShowHPNumber(int? hp)
    {
        txtHpBar.SetActive(hp != null);
        txtHpBar.Text = hp?.ToString(CultureInfo.InvariantCulture) ?? "";
    }

    /// <param name="isSingle">One bar instead of a tick for every ten points; very many points share their ticks.</param>
    public void ShowHP(int hp, int maxHP, bool isAlly, bool isSingle)
    {
        HPMask.SetActive(isSingle);
        HPTicks.SetActive(!isSingle);
        if (isSingle)
        {
            HPMask.GameObject.Rectangle!.Size = _barSize * _hpScale;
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
        foreach (var part in (ReadOnlySpan<Component?>)[unit, charSystem, charSystem.rayActive, motor, footstep, charController, FPSmotor])
            part?.Enabled = false;
        presence.Enabled = false;
    }

    /// <summary>Shows a balloon with what it says, above those of others. Players' texts come as they are.</summary>
    /// <param name="color">0xAABBGGRR</param>
    /// <param name="delay">Seconds until it fades.</param>
    public void Say(string? name, string text, uint color, bool enableLongText, float delay)
    {
        groupSay.KillTweens();
        sortingSay.Value = sortingSay.Value + FirstSayOrder >= short.MaxValue ? 1 : sortingSay.Value + 1;
        panelSay.Order = sortingSay.Value + FirstSayOrder;
        panelSay.SetActive(true);
        unit.RefreshName();

        if (!string.IsNullOrEmpty(name))
            text = $"{name}: {text}";
        txtSay.Text = enableLongText ? text : Shorten(text);
        txtSay.Color = new Color((byte)color / 255f, (byte)(color >> 8) / 255f, (byte)(color >> 16) / 255f, (color >> 24) / 255f);
        groupSay.Alpha = SayAlpha;
        groupSay
            .TweenAlpha(0, 1)
            .Delay(delay)
            .OnComplete(() =>
            {
                panelSay.SetActive(false);
                unit.RefreshName();
            });
    }

    /// <param name="lifetime">Seconds.</param>
    public void ShowDamageLabel(string text, Color color, bool critical, float lifetime)
    {
        if (!unit.isLocalPlayer && _damage.OrNull()?.Transform.Parent == Transform)
            _damage!.GiveWay();
        var number = ObjectPoolManager.LoadGameObject(prefabDamage, Transform)!;
        var scale = Match.Scene?.room.isPVEMode == true ? PVELabelScale : 1;
        _damage = number.GetComponent<DamageLabel>()!;
        _damage.Show(text, color, critical, label.Offset + Vector3.UnitY * DamageHeight, scale);
        Utility.DestroyPool(number, lifetime);
    }

    /// <summary>Only the middle half of a balloon's picture stretches with the text.</summary>
    private static Sprite Sliced(Sprite frame)
    {
        var rim = frame.Area.Size / 4;
        return frame with { Border = new Vector4(rim.X, rim.Y, rim.X, rim.Y) };
    }

    /// <summary>Cuts between characters as they are seen, never through an emoji.</summary>
    private static string Shorten(string text)
    {
        var letters = StringInfo.ParseCombiningCharacters(text);
        return letters.Length > LongestSay ? text[..letters[LongestSay]] + "..." : text;
    }

    private void ShowTicks(int hp, int maxHP)
    {
        var count = Math.Clamp(maxHP / HPOfTick, 1, MaxTicks);
        var points = count < MaxTicks ? HPOfTick : maxHP / MaxTicks;
        var ticks = HPTicks.Transform.Children;
        while (ticks.Count <= count)
            Utility.Clone(HPTick.GameObject);
        for (var i = 1; i < ticks.Count; i++) // the first is their template
        {
            var tick = ticks[i].GameObject;
            tick.SetActive(i <= count);
            tick.Rectangle!.Size = _tickSize * _hpScale;
            tick.GetComponent<Panel>()!.Alpha = hp > points * (i - 1) ? 1 : 0.25f;
        }
    }
}
