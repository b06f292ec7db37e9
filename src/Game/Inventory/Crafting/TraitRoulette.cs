using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Inventory;

/// <summary>The roulette board that a panel and a popup both show. The server picks the trait; the hops are only a show.</summary>
/// <param name="owner">Hiding it ends the show. The spin is done on the server, and the board shows its result.</param>
/// <param name="marker">Hops over the cells.</param>
/// <param name="refresh">Shows the cells and the button anew.</param>
internal sealed class TraitRoulette(Component owner, Popup_TraitsUpgrade_Cell[] cells, GameObject marker, Action refresh)
{
    private const float StartDelay = 0.1f;

    private const int MaxSpins = 110;
    private const int Hops = 40;
    private const float FirstHop = 0.03f;
    private const float SlowerEachHop = 0.005f;

    /// <summary>The trait of each cell. The grade rises along the board.</summary>
    private static readonly (int Index, int Grade)[] Board =
    [
        (0, 0),
        (1, 0),
        (2, 0),
        (3, 1),
        (4, 1),
        (5, 1),
        (6, 1),
        (8, 2),
        (9, 2),
        (7, 3),
    ];

    private Routine? _show;

    /// <summary>In gold; none when no spin is left.</summary>
    public static int? NextPrice
    {
        get
        {
            var spins = Math.Max(0, Workbench.Find(ItemIDs.PVE_TRAITS_COUNT)?.count ?? 0);
            var prices = ResourcePVEPlayerData.Get()?.playerTraitGolds.gold ?? [];
            return spins < Math.Min(MaxSpins, prices.Count) ? prices[spins] : null;
        }
    }

    public static string TextOf(int? price) => price is { } gold ? Utility.ToMoneyNum((long)gold) : "MAX";

    /// <summary>From the click until the marker stands still. So long the board shows what it showed before.</summary>
    public bool IsSpinning { get; private set; }

    /// <param name="sprites">By trait index.</param>
    public void SetUp(List<Sprite> sprites)
    {
        foreach (var (cell, trait) in cells.Zip(Board))
            cell.SetInit(trait.Index, trait.Grade, sprites.GetSafe(trait.Index));
    }

    /// <summary>It also ends with a refusal, a result that is not on the board, or no reply.</summary>
    /// <param name="onWon">Gets the index of the trait.</param>
    public void Spin(Action<int> onWon)
    {
        IsSpinning = true;
        WorldClient.Get().Ask<SetPveTrait.Result>(new SetPveTrait { trait = 1 }, withLoading: true, judge: Judge.None, onReply: Handle);

        void Handle(SetPveTrait.Result? result)
        {
            if (result is { status: < 0 })
                GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.OK, ReasonFor(result.status));
            if (result is { status: >= 0, traitresult: >= ItemIDs.PVE_ATTACKUP and <= ItemIDs.PVE_GETGOLD })
                onWon(result.traitresult - ItemIDs.PVE_ATTACKUP);
            else
                End();
            if (result != null)
                GameManager.Get().DispatchEvent(GameEventType.TRY_LOGIN_EDGE);
        }
    }

    private static string ReasonFor(int status) =>
        LocalizerUtility.LRaw($"{status}", null) ?? LocalizerUtility.L($"{StatusCode.NOT_BUY_PVE_TRAIT}");

    /// <param name="select">The index of the trait on whose cell the marker ends.</param>
    /// <param name="onStart">Runs when the marker begins to hop.</param>
    public void Show(int select, Action? onStart = null)
    {
        if (!owner.IsActiveAndEnabled)
            return;
        IsSpinning = true;
        _show ??= owner.Run(Hop(select, onStart));
    }

    public void Stop()
    {
        _show?.Stop();
        Place(cells[0]);
        End();
    }

    private void End()
    {
        _show = null;
        IsSpinning = false;
        refresh();
    }

    private void Place(Popup_TraitsUpgrade_Cell cell)
    {
        if (marker.Transform.Parent != cell.Transform)
            marker.Transform.SetParent(cell.Transform, keepWorldPlacement: false);
    }

    /// <summary>Over the open cells, slower and slower.</summary>
    private IEnumerator<Wait?> Hop(int select, Action? onStart)
    {
        yield return Wait.Seconds(StartDelay);
        onStart?.Invoke();
        var open = cells.Count(static cell => cell.ActiveCheck());
        for (var hop = 0; hop < Hops; hop++)
        {
            Place(cells[Host.Current.Random.Next(open)]);
            GameManager.Get().PlayFX("SFX_UI_Trait_Roulette");
            yield return Wait.Seconds(FirstHop + SlowerEachHop * hop);
        }
        Place(cells.First(cell => cell.index == select));
        GameManager.Get().PlayFX("SFX_UI_Upgrade");
        End();
    }
}
