using Hubbub.Engine.Templates;

namespace Hubbub.Game.Core;

/// <summary>The kinds that fly in a lobby.</summary>
public enum BezierType_Lobby
{
    Bezier_Coin,
    Bezier_Soul,
    Bezier_Mileage,
}

/// <summary>The kinds that fly in a match.</summary>
public enum BezierType_PVE
{
    reward,
    exp,
}

/// <summary>Lets what the player got fly to where it is counted, one after the other. Each scene that does so has one.</summary>
[Rectangle]
public sealed class Bezier_Manager : Component
{
    private const float SecondsBetween = 0.05f;

    private static readonly HostLocal<Bezier_Manager?> Instance = new();

    /// <summary>What flies: one for each kind.</summary>
    public BezierCruve[] Pre_List = [];

    /// <summary>Where each kind is counted, unless a flight is told another place.</summary>
    public Transform[] trans_list = [];

    /// <summary>None in a scene without counters.</summary>
    public static Bezier_Manager? Get() => Instance.Value.OrNull();

    /// <param name="start">Where they come from; the manager's own place unless told otherwise.</param>
    /// <param name="speed">The seconds that each of them flies.</param>
    /// <param name="pass">2 bends the way once, 3 twice.</param>
    /// <param name="callback">Called for each that arrives.</param>
    public void StartBezier(
        int type,
        int count,
        Transform? start = null,
        float speed = 0.7f,
        int pass = 2,
        Action? callback = null,
        Transform? counter = null
    ) => Run(Launch(Pre_List[type], counter ?? trans_list[type], count, start ?? Transform, speed, pass, callback));

    public void StartBezier(int type, Transform? start, int count, float speed, int pass) => StartBezier(type, count, start, speed, pass);

    public void Bezier_Coin(Transform tr) => StartBezier((int)BezierType_Lobby.Bezier_Coin, 1, tr);

    public void Bezier_RedSoul(Transform tr) => StartBezier((int)BezierType_Lobby.Bezier_Soul, 1, tr);

    protected override void OnCreate()
    {
        if (!Instance.Value.IsAlive())
            Instance.Value = this;
        foreach (var flying in Pre_List)
            flying.SetActive(false);
    }

    private IEnumerator<Wait?> Launch(
        BezierCruve template,
        Transform counter,
        int count,
        Transform start,
        float speed,
        int pass,
        Action? callback
    )
    {
        try
        {
            while (count > 0)
            {
                count--;
                template.Clone(Transform, active: true).StartBezier(start, counter, pass, speed, counter.OrNull()?.GameObject, callback);
                yield return Wait.RealSeconds(SecondsBetween);
            }
        }
        finally
        {
            // Hidden meanwhile: the others count as arrived, as those do that were on their way.
            for (; count > 0 && IsAlive; count--)
                callback?.Invoke();
        }
    }
}
