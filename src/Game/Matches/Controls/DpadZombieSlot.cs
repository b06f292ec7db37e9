using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// What the button of the transformation shows: how much anger has gathered. It shines when that is enough, and fills up again while the
/// player is a zombie.
/// </summary>
public sealed class DpadZombieSlot : EventBehaviour
{
    private const float ChargeSeconds = 0.5f;

    /// <summary>Covers what is still missing of the gauge.</summary>
    public Sweep imgCooltime = null!;

    /// <summary>Dims the button until the gauge is full.</summary>
    public Graphic imgDisabled = null!;

    /// <summary>Around the button while it can be pressed, and while the gauge rises.</summary>
    public GameObject objFull = null!,
        objCharge = null!;

    /// <summary>Names the key while it can be pressed.</summary>
    public GameObject hint = null!;

    private float currentFill = 1;
    private bool _isTransformed;

    private static MyPlayerUnit? myPlayerUnit => MyPlayerUnit.Get();

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.CLEAR_STAGE)
            Refresh();
    }

    public override void Refresh()
    {
        if (myPlayerUnit is not { } unit)
            return;
        imgCooltime.KillTweens();
        objCharge.SetActive(false);
        if (unit.GetZombieUntilCooling() != null)
        {
            DECGauge();
            return;
        }
        _isTransformed = false;
        var old = currentFill;
        currentFill = unit.GetZombieGaugeCooling();
        if (currentFill >= old)
        {
            ShowGauge();
            return;
        }
        objCharge.SetActive(true);
        imgCooltime.TweenAmount(currentFill, ChargeSeconds).OnComplete(ShowGauge);
    }

    /// <summary>The gauge drains with the transformation.</summary>
    public void DECGauge()
    {
        _isTransformed = true;
        imgDisabled.SetActive(false);
        objFull.SetActive(false);
        hint.SetActive(false);
    }

    public void OnGaugeOn()
    {
        imgCooltime.Amount = 0;
        imgDisabled.SetActive(false);
        objFull.SetActive(true);
        hint.SetActive(true);
    }

    public void OnGaugeOff()
    {
        imgDisabled.SetActive(true);
        objFull.SetActive(false);
        hint.SetActive(false);
    }

    protected override void OnStart()
    {
        ShowGauge();
        base.OnStart();
    }

    protected override void OnUpdate()
    {
        if (!_isTransformed || myPlayerUnit is not { } unit)
            return;
        if (unit.GetZombieUntilCooling() is { } left)
            imgCooltime.Amount = 1 - left;
        else
            Refresh();
    }

    private void ShowGauge()
    {
        objCharge.SetActive(false);
        imgCooltime.Amount = currentFill;
        if (currentFill > 0)
            OnGaugeOff();
        else
            OnGaugeOn();
    }
}
