namespace Hubbub.Engine.Physics;

/// <summary>
/// The components that hear of a collider: those beside it, then those beside the body that carries it. A listener may add, remove
/// and destroy as it likes, so each step looks again.
/// </summary>
internal struct Audience<T>(Collider collider)
    where T : class
{
    private GameObject? _object = collider.GameObject;
    private int _next;

    public T Current { get; private set; } = null!;

    public readonly Audience<T> GetEnumerator() => this;

    public bool MoveNext()
    {
        while (_object != null)
        {
            while (_next < _object.Components.Count)
                if (_object.Components[_next++] is { IsAlive: true } component and T listener)
                {
                    Current = listener;
                    return true;
                }
            var carrier = collider.Carrier?.GameObject;
            _object = carrier == _object || _object != collider.GameObject ? null : carrier;
            _next = 0;
        }
        return false;
    }
}
