namespace Hubbub.Game.Units;

/// <summary>
/// A weapon in a unit's hands: what is in the clip and in reserve, and when it may fire again. These numbers are for the player's eyes and
/// pace; who is hit, and how badly, the server decides.
/// </summary>
public sealed class UnitWeapon
{
    private (int, int)? _writtenAmmo;

    /// <param name="unit">None for the weapon of a preview.</param>
    public UnitWeapon(MovableUnit? unit, TItem? titem)
    {
        this.unit = unit;
        this.titem = titem;
        resItem = titem?.GetData();
        Refill();
        count = 0;
    }

    public MovableUnit? unit { get; }
    public TItem? titem { get; }
    public ResourceItem? resItem { get; }

    /// <summary>What is left in the clip; a new weapon comes empty.</summary>
    public int count { get; private set; }

    public int clipCount { get; private set; }

    /// <summary>In reserve; a negative one hides the ammunition text.</summary>
    public int totalAmmoCount { get; set; }

    /// <summary>Set by each change of the counters.</summary>
    public bool changed { get; set; }

    /// <summary>On the server's clock: the last shot.</summary>
    public double timeTemp { get; set; }

    /// <summary>On the server's clock: the end of the reloading.</summary>
    public double chargedAt { get; set; }

    /// <summary>A new magazine has been asked for.</summary>
    public bool reloadLocked { get; set; }

    public bool isRechargable => count < clipCount && totalAmmoCount > 0;
    public int leftAmmoCount => totalAmmoCount >= 0 ? totalAmmoCount : clipCount;

    /// <summary>Read in every frame, so the text is made anew only for other numbers.</summary>
    public string leftAmmoText
    {
        get
        {
            if (resItem?.ContainsTag(Tag.INFINITE) == true || totalAmmoCount < 0)
                return "";
            if (_writtenAmmo != (count, totalAmmoCount))
            {
                _writtenAmmo = (count, totalAmmoCount);
                field = $"{count}/{totalAmmoCount}";
            }
            return field;
        }
    } = "";

    public void Refill()
    {
        count = clipCount = resItem?.maxCount ?? 0;
        totalAmmoCount = 0;
        changed = true;
    }

    /// <summary>Fills the clip from the reserve. What was still in it is lost.</summary>
    public void Reload()
    {
        if (resItem == null || totalAmmoCount < 1)
            return;
        count = Math.Min(totalAmmoCount, clipCount);
        totalAmmoCount -= count;
        changed = true;
    }

    public void AddCount(int count)
    {
        this.count = Math.Max(0, this.count + count);
        changed = true;
    }

    /// <summary>The sound of its use: one of several, if it has them.</summary>
    public void PlaySound()
    {
        if (resItem is { idleSounds.Count: > 0 })
            resItem.idleSounds.PlayOne(at: null);
        else
            GameManager.Get().PlayFX(resItem?.sound);
    }
}
