/*
 * Sweeps a sphere from the player to the camera and fades the models it hits on the thin layer;
 * those no longer hit fade back. A pane for each affected model carries its opacity from one
 * Update to the next, and leaves the list once it is opaque again or its model is gone. Only
 * Update moves the fading on, so End has to put the materials back when updates stop.
 */
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Units;

/// <summary>Posts and treetops do not push the camera away, so they turn to glass while they stand between it and the player.</summary>
internal sealed class ClearView
{
    private const string Alpha = "_Alpha";
    private const float Thickness = 0.4f;
    private const float SeenThrough = 0.1f;

    /// <summary>In seconds.</summary>
    private const float FadeTime = 0.2f;

    private readonly CastHit[] _hits = new CastHit[16];
    private readonly List<Pane> _panes = [];

    public void Update(Vector3 player, Vector3 camera)
    {
        foreach (var pane in _panes)
            pane.IsInWay = false;
        var way = camera - player;
        var count = PhysicsWorld.Current.SweepSphereAll(player, Thickness, way, way.Length(), _hits, 1 << GameLayers.Thin);
        foreach (var hit in _hits.AsSpan(0, count))
            if (hit.Collider.GetComponent<BlockModel>() is { } model)
                PaneOf(model).IsInWay = true;

        // Backwards, so that removing a pane shifts only those already handled.
        for (var i = _panes.Count - 1; i >= 0; i--)
            if (!_panes[i].Fade(Time.Delta / FadeTime))
                _panes.RemoveAt(i);
    }

    /// <summary>Nobody looks at the player any more.</summary>
    public void End()
    {
        foreach (var pane in _panes)
            pane.Restore();
        _panes.Clear();
    }

    private Pane PaneOf(BlockModel model)
    {
        // A second pane for the same model would start again at full opacity and fight the first
        // over its alpha.
        foreach (var pane in _panes)
            if (pane.Model == model)
                return pane;
        var added = new Pane(model);
        _panes.Add(added);
        return added;
    }

    private sealed class Pane(BlockModel model)
    {
        /// <summary>
        /// Taken before Fade first touches OwnMaterial, so that Restore has the earlier material to
        /// put back.
        /// </summary>
        private readonly Material? _usual = model.Material;
        private float _alpha = 1;

        public BlockModel Model => model;
        public bool IsInWay { get; set; }

        /// <summary>False once it looks as ever.</summary>
        public bool Fade(float step)
        {
            if (!model.IsAlive)
                return false;
            // A frame of 0.02 s gives a step of 0.1, so 1 falls to 0.1 in about nine frames. The
            // clamp yields exactly 1 at the top, which the comparison below relies on.
            _alpha = Math.Clamp(IsInWay ? _alpha - step : _alpha + step, SeenThrough, 1);
            if (_alpha == 1)
            {
                Restore();
                return false;
            }
            model.OwnMaterial.Blend = BlendMode.Alpha;
            model.OwnMaterial.Set(Alpha, _alpha);
            return true;
        }

        public void Restore()
        {
            if (model.IsAlive)
                model.Material = _usual;
        }
    }
}
