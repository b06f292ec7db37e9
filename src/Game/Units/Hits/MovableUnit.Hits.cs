namespace Hubbub.Game.Units;

// Blows: those that the server has judged are shown, the player's own are reported. What they do to anybody is the server's business.
public abstract partial class MovableUnit
{
    private const float BarSeconds = 5;
    private const float LabelSeconds = 0.6f;
    private const float FlashSeconds = 0.3f;

    /// <summary>Of the full health.</summary>
    private const float PartOfHardBlow = 0.1f;

    /// <summary>The damage of a PvE hit that is not to be shown at all.</summary>
    private const int Unseen = -1;

    private static readonly Color Critical = Utility.ColorFrom(0xFFFFD54C);
    private static readonly Color Plain = Utility.ColorFrom(0xFFFFD2B7);
    private static readonly Color OnPlayer = new(1, 0, 0, 1);
    private static readonly Color StoryCritical = new(1, 0.92156863f, 0.015686275f, 1);

    private bool isInStatueGame => scene.room.mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD;

    /// <summary>The server says that this unit was hit.</summary>
    public virtual void HandleAttacked(UnitAttacked message)
    {
        var room = scene.room;
        if (room.isPVEMode && message.damage is Unseen or 0)
        {
            if (message.damage == 0)
                ShowDamageLabel("Miss", Plain, critical: false);
            return;
        }
        var me = MyPlayerUnit.Get();
        var isMine = me != null && message.attackerID == me.tunit.id;
        if (!IsStatuePenalty(message))
            starter.charSystem.PlayDamageAnimation();
        if (!isMine)
            ShowHit();
        if (isLocalPlayer)
        {
            GameManager.Get().DispatchEvent(GameEventType.MY_UNIT_HURT);
            if (scene.units.FirstOrDefault(unit => unit != this && unit.tunit.id == message.attackerID) is { } attacker)
                scene.PointAt(attacker, WeightOf(message.damage));
        }
        PlayHitSounds(message, isMine);

        if (isMine && message.showHit && (room.isStoryMode || me!.isZombie || message.dataSkillID == 0))
            scene.ShowHitText(this);
        if (!isMyAlly)
            _showHPUntil = Time.Now + BarSeconds;
        if (isMine || room.isStoryMode && isLocalPlayer)
            unitSkin?.Highlight(FlashSeconds);
        if (message.damage > 0 && (isLocalPlayer || isMine))
            ShowDamage(message);
    }

    /// <summary>From a touch to a hard blow. Where none of them hurts, each is a push.</summary>
    private float WeightOf(int damage) => damage <= 0 ? 1 : Math.Clamp(damage / (PartOfHardBlow * Math.Max(1, tunit.maxHP)), 0, 1);

    /// <summary>A weapon hit this unit. Each client speaks for its own player's weapon.</summary>
    public virtual void HandleAttackedLocal(
        MovableUnit? sender,
        UnitWeapon? weapon = null,
        Vector3 position = default,
        string bodyPart = ""
    )
    {
        if (sender is { isLocalPlayer: true })
            EdgeClient.Get().SendPacket(new UnitAttacked { targetID = tunit.id });
    }

    /// <summary>Somebody ran into it or used it.</summary>
    public void HandleTouched(MovableUnit sender)
    {
        if (resUnit.ContainsTag(Tag.ZOMBIE_ONLY) && !sender.isZombie || resUnit.ContainsTag(Tag.HUMAN_ONLY) && sender.isZombie)
            return;
        if (resUnit.ContainsTag(Tag.RESPECT_INVINCIBLE) && sender.HasBuffByTag(Tag.INVINCIBLE))
            return;
        GameManager.Get().PlayFX(resUnit.touchSound);
        if (sender.isLocalPlayer)
            EdgeClient.Get().SendPacket(new UnitTouched { targetID = tunit.id });
    }

    /// <summary>Something hurts it that is no blow.</summary>
    protected virtual void HandleHurt() { }

    /// <summary>A player who moves at the wrong time in the statue game has a fall of its own.</summary>
    private bool IsStatuePenalty(UnitAttacked message) =>
        isInStatueGame && (message.dataSkillID == SkillIDs.SQUIDGAME_SHOT || message.dataBuffID == BuffIDs.MOVE_DIE);

    private void ShowDamage(UnitAttacked message)
    {
        var text = message.damage.ToString(System.Globalization.CultureInfo.InvariantCulture);
        var isPlayer = type == UnitType.PLAYER;
        if (scene.room.isStoryMode)
        {
            var usual = isPlayer ? OnPlayer : Color.White;
            ShowDamageLabel(text, message.critical ? StoryCritical : usual, message.critical);
        }
        else if (scene.room.isPVEMode)
        {
            var usual = isPlayer ? OnPlayer : Plain;
            ShowDamageLabel(text, message.critical ? Critical : usual, message.critical);
            if (message.critical || isPlayer)
                scene.observeCamera?.ShakeCam(message.critical ? 0.1f : 0.05f, 0.1f);
        }
    }

    private void ShowDamageLabel(string text, Color color, bool critical) => starter.ShowDamageLabel(text, color, critical, LabelSeconds);

    private void PlayHitSounds(UnitAttacked message, bool isMine)
    {
        if (message.dataSkillID != 0 || message.dataBuffID != 0)
            PlaySkillHitSounds(message, isMine);
        else if (message.attackerID > 0 && scene.room.isPVEMode)
            GameManager.Get().PlayFX(isZombie ? "SFX_Hit_Common_Default_01" : "melee_hit", Transform);
        else if (message.attackerID > 0)
            starter.charSystem.PlayDamageSound();
    }

    private void PlaySkillHitSounds(UnitAttacked message, bool isMine)
    {
        var skill = ResourceSkill.Get(message.dataSkillID);
        var buff = ResourceBuff.Get(message.dataBuffID);
        if (!isMine) // the sound of the player's own hit came when it happened
        {
            if (skill != null)
                PlayHitBy(skill);
            GameManager.Get().PlayFX(buff?.hitSound, Transform);
        }
        if (message.attackerID > 0 && string.IsNullOrEmpty(skill?.hitSound) && string.IsNullOrEmpty(buff?.hitSound) && !isInStatueGame)
            starter.charSystem.PlayDamageSound();
    }

    /// <summary>Sparks fly. Those of the player's own hits come at once, the others when the server has judged them.</summary>
    internal void ShowHit() => GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "Hit", center + Vector3.UnitY * (resUnit.height / 4));

    /// <summary>Its own cry, or else the skill's noise. Some noises are only for zombies.</summary>
    internal void PlayHitBy(ResourceSkill skill)
    {
        var cries = resUnit.damageSounds;
        if (cries.Count > 0)
            GameManager.Get().PlayFX(cries[Host.Current.Random.Next(cries.Count)], Transform);
        else if (isZombie || !skill.hitSound.Contains("zombie"))
            GameManager.Get().PlayFX(skill.hitSound, Transform);
    }
}
