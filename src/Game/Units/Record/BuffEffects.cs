using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>What is seen of a unit's buffs by one kind of onlooker: an object from the pool for each buff.</summary>
internal sealed class BuffEffects
{
    private readonly Dictionary<int, GameObject> _objects = [];

    /// <summary>False for a unit that is not drawn.</summary>
    public bool AreSeen
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var shown in _objects.Values)
                shown.OrNull()?.SetActive(value);
        }
    } = true;

    public bool Has(int buffID) => _objects.ContainsKey(buffID);

    /// <summary>Takes the place of what that buff showed before.</summary>
    public GameObject Show(int buffID, Template template, Transform parent)
    {
        Hide(buffID);
        var shown = _objects[buffID] = ObjectPoolManager.LoadGameObject(template, parent)!;
        shown.SetActive(AreSeen);
        return shown;
    }

    public void Hide(int buffID)
    {
        if (_objects.Remove(buffID, out var shown))
            GameObjectManager.Instance.Dismiss(shown);
    }

    public void Clear()
    {
        foreach (var shown in _objects.Values)
            GameObjectManager.Instance.Dismiss(shown);
        _objects.Clear();
    }
}
