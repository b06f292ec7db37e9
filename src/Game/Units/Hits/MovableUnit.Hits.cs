namespace Hubbub.Game.Units;

// Blows: those that the server has judged are shown, the player's own are reported. What they do to anybody is the server's business.
public abstract partial class MovableUnit
{
    private const float BarSeconds = 5,
        FlashSeconds = 0.25f;

    private static readonly Color Critical = Utility.ColorFrom(0xFFFFD54C),
        Plain = Utility.ColorFrom(0xFFFFD2B7),
        Own = Utility.ColorFrom(0xFFFF7A66);
    private static readonly Color StoryCritical = new(1, 0.92156863f, 0.015686275f, 1);

    /// <summary>The server says that this unit was hit.</summary>
    public void HandleAttacked(UnitAttacked message)
    {
        var room = scene.room;
        if (room.isPVEMode && message.damage <= 0)
        {
            if (message.damage == 0)
                starter.ShowDamageLabel(LocalizerUtility.L("Unit_Miss"), Plain, isCritical: false);
            return;
        }
        var me = MyPlayerUnit.Get();
        var isMine = me != null && message.attackerID == me.tunit.id;
        if (!IsDollsThrow(message))
            starter.charSystem.PlayDamageAnimation();
        if (!isMine)
            ShowHit();
        if (isLocalPlayer)
            GameManager.Get().DispatchEvent(GameEventType.MY_UNIT_HURT);
        PlayHitSounds(message, isMine);

        if (isMine && message.showHit && (room.isStoryMode || me!.isZombie || message.dataSkillID == 0))
            scene.ShowHitText();
        if (!isMyAlly)
            _showHPUntil = Time.Now + BarSeconds;
        if (message.damage < 1 || !isLocalPlayer && !isMine)
            return;
        if (room.isStoryMode)
            ShowDamage(message, StoryCritical, Color.White);
        else if (room.isPVEMode)
        {
            ShowDamage(message, Critical, Plain);
            if (message.critical)
                scene.observeCamera?.ShakeCam(0.1f, 0.1f);
            else if (type == UnitType.PLAYER)
                scene.observeCamera?.ShakeCam(0.05f, 0.1f);
        }
    }

    /// <summary>A weapon hit this unit. Each client speaks for its own player's weapon.</summary>
    public void HandleAttackedLocal(MovableUnit? sender)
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

    /// <summary>The giant doll of the squid games hits whoever moves; they fall in their own way.</summary>
    private bool IsDollsThrow(UnitAttacked message) =>
        scene.room.mode is RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD
        && (message.dataSkillID == SkillIDs.SQUIDGAME_SHOT || message.dataBuffID == BuffIDs.MOVE_DIE);

    private void ShowDamage(UnitAttacked message, Color critical, Color others) =>
        starter.ShowDamageLabel(
            message.damage.ToString(),
            message.critical ? critical
                : type == UnitType.PLAYER ? Own
                : others,
            message.critical
        );

    private void PlayHitSounds(UnitAttacked message, bool isMine)
    {
        var game = GameManager.Get();
        var (skill, buff) = (ResourceSkill.Get(message.dataSkillID), ResourceBuff.Get(message.dataBuffID));
        if (!isMine)
        {
            if (skill != null)
                PlayHitBy(skill); // the player has heard his own hit when it happened
            game.PlayFX(buff?.hitSound, Transform);
        }
        if (message.attackerID < 1 || !string.IsNullOrEmpty(skill?.hitSound) || !string.IsNullOrEmpty(buff?.hitSound))
            return;
        if (scene.room.isPVEMode && skill == null && buff == null)
            game.PlayFX(isZombie ? "SFX_Hit_Common_Default_01" : "melee_hit", Transform);
        else if (scene.room.mode is not (RoomMode.SQUIDGAME or RoomMode.SQUIDGAME_HARD))
            starter.charSystem.PlayDamageSound();
    }

    /// <summary>Sparks fly. The player sees those of his own hits at once, the others when the server has judged them.</summary>
    internal void ShowHit()
    {
        GameEffectManager.AddEffect(E_GAME_EFFECT.INGAME, "Hit", center + Vector3.UnitY * (resUnit.height / 4));
        unitSkin?.Highlight(FlashSeconds);
    }

    /// <summary>Its own cry, or else the skill's noise. Some noises are only for zombies.</summary>
    internal void PlayHitBy(ResourceSkill skill)
    {
        var cries = resUnit.damageSounds;
        if (cries.Count > 0)
            GameManager.Get().PlayFX(cries[Random.Shared.Next(cries.Count)], Transform);
        else if (isZombie || !skill.hitSound.Contains("zombie"))
            GameManager.Get().PlayFX(skill.hitSound, Transform);
    }
}
