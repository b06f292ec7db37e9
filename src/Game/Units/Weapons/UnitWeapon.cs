namespace Hubbub.Game.Units;

/// <summary>
/// A weapon in a unit's hands: what is in the clip and in reserve, and when it may fire again. These numbers are for the player's eyes and
/// pace; who is hit, and how badly, the server decides.
/// </summary>
public sealed class UnitWeapon
{
    public UnitWeapon(TItem titem)
    {
        this.titem = titem;
        resItem = titem.GetData() ?? new ResourceItem();
        clipCount = Math.Max(0, resItem.maxCount);
    }

    public TItem titem { get; }

    /// <summary>An empty row for an item that the tables do not know.</summary>
    public ResourceItem resItem { get; }

    /// <summary>What is left in the clip; a new weapon comes without.</summary>
    public int count { get; private set; }

    public int clipCount { get; }

    /// <summary>In reserve; negative for a weapon that does not count.</summary>
    public int totalAmmoCount { get; set; }

    /// <summary>On the server's clock: the last shot.</summary>
    public double timeTemp { get; set; }

    /// <summary>On the server's clock: the end of the reloading.</summary>
    public double chargedAt { get; set; }

    /// <summary>A new magazine has been asked for.</summary>
    public bool reloadLocked { get; set; }

    public bool isInfinite => resItem.ContainsTag(Tag.INFINITE);
    public bool isRechargable => count < clipCount && totalAmmoCount > 0;
    public int leftAmmoCount => totalAmmoCount >= 0 ? totalAmmoCount : clipCount;
    public string leftAmmoText => isInfinite || totalAmmoCount < 0 ? "" : $"{count}/{totalAmmoCount}";

    public void Refill() => (count, totalAmmoCount) = (clipCount, 0);

    public void Reset() => (timeTemp, chargedAt) = (0, 0);

    /// <summary>Fills the clip from the reserve. What was still in it is lost.</summary>
    public void Reload()
    {
        if (totalAmmoCount < 1)
            return;
        count = Math.Min(totalAmmoCount, clipCount);
        totalAmmoCount -= count;
    }

    /// <summary>The noise of its use: one of several, if it has them.</summary>
    public void PlaySound(Transform? at = null)
    {
        var sounds = resItem.idleSounds;
        GameManager.Get().PlayFX(sounds.Count > 0 ? sounds[Random.Shared.Next(sounds.Count)] : resItem.sound, at);
    }

    public void AddCount(int count) => this.count = Math.Max(0, this.count + count);
}
