namespace Hubbub.Game.Matches;

/// <summary>What lies in the field to be picked up.</summary>
public sealed class FieldDrops : Component
{
    private const float EruptionSpeed = 4.5f;

    private readonly Dictionary<long, DropItem> _dropItems = [];

    public DropItem? Get(long id) => _dropItems.GetValueOrDefault(id);

    /// <param name="erupt">It flies off somewhere.</param>
    public DropItem Create(TDropItem tdropItem, bool erupt)
    {
        End(tdropItem.id);
        var drop = _dropItems[tdropItem.id] = DropItem.Create(tdropItem, null);
        drop.Transform.SetParent(Transform); // awake by now, also behind the podium
        if (Host.Current.Scenes.IsLoading)
            drop.moveEnabled = false; // the ground may come later
        else if (erupt)
        {
            var chance = new Random((int)tdropItem.id); // the same for all, or friends would see it in different places
            drop.rigidbody.Velocity =
                EruptionSpeed * new Vector3(chance.NextSingle() * 2 - 1, chance.NextSingle(), chance.NextSingle() * 2 - 1);
        }
        return drop;
    }

    public void Show(bool shown)
    {
        foreach (var drop in _dropItems.Values)
            drop.OrNull()?.level.SetActive(shown);
    }

    public void End(long id)
    {
        if (_dropItems.Remove(id, out var drop))
            drop.Destroy();
    }

    public void Clear()
    {
        foreach (var id in _dropItems.Keys.ToArray())
            End(id);
    }
}
