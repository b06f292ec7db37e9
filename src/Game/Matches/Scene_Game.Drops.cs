namespace Hubbub.Game.Matches;

// What lies in the field to be picked up.
public sealed partial class Scene_Game
{
    private const float Throw = 4.5f;

    private readonly Dictionary<long, DropItem> _dropItems = [];

    public DropItem? GetDropItemByID(long id) => _dropItems.GetValueOrDefault(id);

    /// <param name="erupt">It flies off somewhere.</param>
    public DropItem CreateDropItem(TDropItem tdropItem, bool erupt)
    {
        DestroyDropItem(tdropItem.id);
        var drop = _dropItems[tdropItem.id] = DropItem.Create(tdropItem, null);
        drop.Transform.SetParent(unitRoot); // awake by now, also behind the podium
        if (isLoadingScene)
            drop.moveEnabled = false; // the ground may come later
        else if (erupt)
            drop.rigidbody.Velocity =
                Throw
                * new Vector3(
                    Host.Current.Random.NextSingle() * 2 - 1,
                    Host.Current.Random.NextSingle(),
                    Host.Current.Random.NextSingle() * 2 - 1
                );
        return drop;
    }

    private void DestroyDropItem(long id)
    {
        if (_dropItems.Remove(id, out var drop))
            drop.Destroy();
    }

    private void ClearDropItems()
    {
        foreach (var id in _dropItems.Keys.ToArray())
            DestroyDropItem(id);
    }
}
