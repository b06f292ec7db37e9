using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>A hedge, a haystack: a player who sits in it sees through it, while the others see only leaves.</summary>
public sealed class TouchAlphaGroupTrigger : Component, EventListener
{
    private const string Alpha = "_Alpha";
    private const float SeenThrough = 0.2f;

    private static readonly HostLocal<int> Transparent = new();

    private Material? _material;
    private TouchAlphaGroupTriggerChild[] _children = [];

    /// <summary>In how many of its pieces the player's unit is.</summary>
    private int cnt;

    /// <summary>How many groups the player sees through; that may change the player's speed.</summary>
    public static int enabledCount => Transparent.Value;

    public void Enter()
    {
        if (++cnt == 1)
            Show(isTransparent: true);
    }

    public void Exit()
    {
        if (cnt == 0)
            return;
        if (--cnt == 0)
            Show(isTransparent: false);
    }

    public void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.MY_UNIT_RES_UNIT_CHANGED)
            Exit();
    }

    protected override void OnStart()
    {
        GameManager.Get().AddListener(this);
        _children = [.. GameObject.GetComponentsInChildren<TouchAlphaGroupTriggerChild>()];
        foreach (var child in _children)
        foreach (var model in child.transparent.GetComponentsInChildren<BlockModel>(includeInactive: true))
        {
            // One for all, so that they fade together.
            if (_material == null)
                (_material = model.OwnMaterial).Blend = BlendMode.Alpha;
            model.Material = _material;
        }
    }

    protected override void OnDestroy()
    {
        GameManager.Get().RemoveListener(this);
        if (cnt > 0)
            Count(-1);
    }

    private void Show(bool isTransparent)
    {
        _material?.Set(Alpha, isTransparent ? SeenThrough : 1);
        foreach (var child in _children)
            child.Show(isTransparent);
        Count(isTransparent ? 1 : -1);
    }

    private static void Count(int change)
    {
        var old = Transparent.Value;
        Transparent.Value += change;
        if (old == 0 || Transparent.Value == 0)
            MyPlayerUnit.Get()?.RefreshMoveSpeed();
    }
}

/// <summary>A piece of such a group, with both of its looks.</summary>
public sealed class TouchAlphaGroupTriggerChild : Component, ITriggerListener
{
    public GameObject opaque = null!;
    public GameObject transparent = null!;

    private TouchAlphaGroupTrigger? _parent;

    public void OnTriggerEnter(Collider other)
    {
        if (IsPlayer(other))
            _parent?.Enter();
    }

    public void OnTriggerExit(Collider other)
    {
        if (IsPlayer(other))
            _parent?.Exit();
    }

    public void Show(bool isTransparent)
    {
        opaque.SetActive(!isTransparent);
        transparent.SetActive(isTransparent);
    }

    protected override void OnStart()
    {
        _parent = GetComponentInParent<TouchAlphaGroupTrigger>();
        Show(isTransparent: false);
    }

    private static bool IsPlayer(Collider other) => other.GetComponentInParent<MovableUnit>() is { isLocalPlayer: true };
}
