using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Somebody in the field of a match: a player's unit, or a bot.</summary>
/// <param name="owner">The player who steers it; null for bots and monsters.</param>
internal sealed class Fighter(TUnit unit, TPlayer player, Player? owner)
{
    /// <summary>See <see cref="SeenFrom"/>.</summary>
    public const float Far = float.PositiveInfinity,
        Near = 2.5f;

    /// <summary>The rescue delay of a unit that nobody can help up or use; with 0 a touch would do so at once.</summary>
    public const float Untouchable = -1;

    private Vector3 _view;
    private int? _heldSpeed;

    public TUnit Unit => unit;

    /// <summary>The name without colours and other marks, for use in texts.</summary>
    public string Name => Text.WithoutMarks(unit.name);
    public Player? Owner => owner;

    /// <summary>Not a bot, nor a monster.</summary>
    [MemberNotNullWhen(true, nameof(Owner))]
    public bool IsPlayer => Owner is not null;

    /// <summary>The player's connection. One that is new after a loss belongs here once the player comes back into the room.</summary>
    public Session? Edge => owner?.Edge is { Room: not null } edge ? edge : null;

    /// <summary>As the room lists this fighter.</summary>
    public TPlayer RoomRecord { get; } = player;

    /// <summary>A player or a bot of the room, while monsters only belong to the game.</summary>
    public bool IsPerson => RoomRecord.id != 0;

    public bool IsZombie => unit.dataID is > 2000 and < 3000;

    public TPlayerGame Game => RoomRecord.game ??= new TPlayerGame();

    public Score Score { get; set; } = new();

    public bool HasWon => Game.endGameState is Rules.Won or Rules.Escaped;

    /// <summary>
    /// The client has not confirmed yet that its player was put somewhere else; what it says of the place until then is old.
    /// </summary>
    public bool IsCarried { get; set; }

    /// <summary>
    /// Foes notice the fighter only within so many blocks: somebody in leaves from close by, and somebody disguised as a thing not at all.
    /// </summary>
    public float SeenFrom { get; set; } = Far;

    /// <summary>How often the speed was set anew. A buff takes its change back only if that has not happened since.</summary>
    public int SpeedsSet { get; private set; }

    public HitRateLimit HitRateLimit { get; } = new();

    /// <summary>For skills that do more than hurt: one may meet its target right after a blow.</summary>
    public HitRateLimit BuffSkillLimit { get; } = new();

    /// <summary>Until then the fighter can hurt nobody.</summary>
    public double ReadyAt { get; set; }

    /// <summary>Whom a bot goes for, or whom a player struck last.</summary>
    public Fighter? Foe { get; set; }

    /// <summary>Who struck this one last, and when.</summary>
    public (Fighter By, double At)? StruckBy { get; set; }

    /// <summary>When something took health from the fighter, whoever or whatever it was.</summary>
    public double HurtAt { get; set; } = double.NegativeInfinity;

    /// <summary>Until then no bot's blow hurts the player: nobody can answer so many.</summary>
    public double SafeFromBotsUntil { get; set; }

    /// <summary>When a fallen one gets up again.</summary>
    public double RisesAt { get; set; }

    /// <summary>The player's record before the match paid anything into it.</summary>
    public TPlayerPrivate? Before { get; set; }

    /// <summary>What has been paid for getting up sooner.</summary>
    public PaidRevival? PaidRevival { get; set; }

    /// <summary>Blocks a second.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>When the player's leap began; null again after the landing.</summary>
    public double? LeaptAt { get; set; }

    /// <summary>The bot leaps, or flies from a blow, and has not landed yet.</summary>
    public bool IsFlying { get; set; }

    /// <summary>How far a blow still throws the fighter back.</summary>
    public Vector3 Recoil { get; set; }

    /// <summary>On the same side, so that neither hurts the other. Whose <see cref="TUnit.teamTag"/> is 0 has no friends.</summary>
    public bool IsFriendOf(Fighter other) => (unit.teamTag & other.Unit.teamTag) != 0;

    public bool IsSeenBy(Fighter other) => IsFriendOf(other) || SeenFrom == Far || Vector3.Distance(other.Position, Position) < SeenFrom;

    public int HealthPercent => (int)MathF.Ceiling(unit.hp * 100f / unit.maxHP);

    /// <summary>In blocks.</summary>
    public float Width { get; private set; } = UnitSize.WidthOf(unit.dataID);

    /// <summary>How much farther apart the two stand than people do.</summary>
    public float GirthWith(Fighter other) => (Width + other.Width) / 2 - 1;

    public Vector3 Position => PositionOf(unit);

    /// <summary>The direction in which the unit looks.</summary>
    public Vector3 Facing => new(unit.dirX, 0, unit.dirZ);

    /// <summary>
    /// The direction in which the player looks. The unit does so when it strikes or runs ahead, but not while it steps aside.
    /// </summary>
    public Vector3 View => owner == null || _view == default ? Facing : Vector3.Normalize(_view);

    /// <summary>The own weapon, which a zombie puts away. Monsters have none.</summary>
    public TItem? Weapon { get; private set; } = unit.clothes?.weapon;

    public bool NeedsMagazines { get; init; }

    /// <summary>When the player was last told that the bag is full.</summary>
    public double WarnedAt { get; set; } = double.NegativeInfinity;

    /// <summary>What the player has on the head, unless the match puts something else there.</summary>
    public TItem? Hat => RoomRecord.clothes?.hatSkin ?? RoomRecord.clothes?.hat;

    /// <summary>Those that are equipped for the mode of the match, for both sides.</summary>
    public Trait[] Traits { get; init; } = [];

    /// <summary>Those with that effect that work on the fighter's present side.</summary>
    public IEnumerable<Trait> TraitsWith(TraitEffect effect) =>
        Traits.Where(trait => trait.Effect == effect && trait.IsForZombies == IsZombie);

    public float BonusOf(TraitEffect effect) => Traits.Length == 0 ? 0 : TraitsWith(effect).Sum(static trait => trait.Value);

    /// <summary>Turns into a unit of another row, with the weapon and the traits that go with it.</summary>
    public void Become(int dataID)
    {
        unit.dataID = dataID;
        Width = UnitSize.WidthOf(dataID);
        unit.decSkillCool = Math.Max(0, -BonusOf(TraitEffect.TRAIT_ADD_SKILL_COOLTIME));
        unit.decAttackCool = Math.Max(0, -BonusOf(TraitEffect.TRAIT_ADD_ATTACK_FIRE_RATE));
        Take(Weapon);
    }

    /// <summary>Sets that speed, and what traits add to it.</summary>
    public void SetSpeed(int usual)
    {
        unit.moveSpeed = (int)MathF.Round(usual * (1 + BonusOf(TraitEffect.TRAIT_ADD_UNIT_MOVE_SPEED)));
        SpeedsSet++;
    }

    /// <summary>Keeps the fighter on the spot until <see cref="Unfreeze"/>. It can only look around.</summary>
    public void Freeze() => (_heldSpeed, unit.moveSpeed) = (unit.moveSpeed, 0);

    public void Unfreeze()
    {
        unit.moveSpeed = _heldSpeed ?? unit.moveSpeed;
        _heldSpeed = null;
    }

    public void Take(TItem? weapon)
    {
        Weapon = weapon;
        unit.clothes?.weapon = IsZombie ? Armoury.Teeth() : weapon;
        Armoury.Supply(this);
        NoteEquipment();
    }

    /// <summary>Leaves the hand empty until it becomes another unit. Who may not strike could still aim with what is in the hand.</summary>
    public void PutWeaponAway() => unit.clothes?.weapon = null;

    /// <summary>Writes weapon and traits into the room's record.</summary>
    public void NoteEquipment()
    {
        Game.storyWeaponDataID = Weapon?.dataID ?? 0;
        Game.storyWeaponLevel = Weapon?.level ?? 0;
        Game.traits.Clear();
        Game.traits.AddRange(Traits.Select(static trait => trait.ID));
    }

    /// <param name="share">How far the view turns to where the unit looks: 1 is all the way.</param>
    public void NoteView(float share) => _view = Vector3.Lerp(_view, Facing, share);

    public static Vector3 PositionOf(TUnit unit) => new(unit.posX, unit.posY, unit.posZ);

    /// <summary>The direction from here to there. There is always one, also on the very spot.</summary>
    public Vector3 WayTo(Vector3 position) => Vector3.Normalize((position - Position) with { Y = 0 } + Vector3.UnitZ * 0.01f);

    public void TurnTo(Vector3 position) => PutAt(Position, WayTo(position));

    public void PutAt(Vector3 position, Vector3 direction)
    {
        (unit.posX, unit.posY, unit.posZ) = (position.X, position.Y, position.Z);
        if (direction != default)
            (unit.dirX, unit.dirZ) = (direction.X, direction.Z);
    }
}
