namespace Hubbub.Engine.UI;

/// <summary>Chooses the widget to which Tab or an arrow leads, by where they all lie on the screen.</summary>
internal sealed class FocusFinder(Host host)
{
    /// <summary>A page takes more than this part of the screen: one eighth.</summary>
    private const float SmallestPage = 8;

    /// <summary>While it is there, only what lies within it can be reached.</summary>
    public GameObject? Area { get; set; }

    /// <summary>The next one in the order of the page, and after the last the first.</summary>
    /// <param name="current">The one that has the focus.</param>
    /// <param name="last">Where the keyboard was before, if none has it.</param>
    public IFocusable? FindNext(IFocusable? current, Place? last, int step)
    {
        var reachable = host.Objects.FindAll<IFocusable>().FindAll(IsInReach);
        if (reachable.Count == 0)
            return null;
        var from = current ?? last?.Target;
        var place = from == null ? -1 : reachable.IndexOf(from);
        if (place < 0 && current == null && last is { IsOpen: true } left)
            return reachable.MinBy(other => Distance(left.Bounds, other, Vector2.UnitY));
        return place < 0 && step > 0 ? FindFirst(reachable) : reachable[(Math.Max(place, 0) + step + reachable.Count) % reachable.Count];
    }

    /// <summary>
    /// The main answer of the dialog or the scene: Return gives it already, so the arrows lead on from there. Only down begins with what stands
    /// above it.
    /// </summary>
    public Button? FindAnswer(Vector2 way)
    {
        if (FindNext(null, null, 1) is not { } first)
            return null;
        var row = BoundsOf(first);
        return host
            .Objects.FindAll<Button>()
            .Find(button => button.IsDefault && IsInReach(button) && (way.Y >= 0 || GapBetween(row, BoundsOf(button)).Y == 0));
    }

    /// <summary>What a screen offers comes before the way out, a whole tile before a cut one, the open tab before the others.</summary>
    private static IFocusable FindFirst(List<IFocusable> reachable)
    {
        var first = reachable.Find(static target => !IsWayOut(target)) ?? reachable[0];
        if (ListAround(first) is { } list)
            first = reachable.Find(target => ListAround(target) == list && ShowsWhole(list, WholeOf(target) ?? target)) ?? first;
        return FindOpenTab(first, reachable) ?? first;
    }

    private static IFocusable? FindOpenTab(IFocusable tab, List<IFocusable> reachable) =>
        TabsAround(tab) is { } tabs ? reachable.Find(target => target is Toggle { IsOn: true } && TabsAround(target) == tabs) : null;

    /// <summary>The tab may stand in a cell there, with a badge.</summary>
    private static Tabs? TabsAround(IFocusable? target) => (target as Toggle)?.GetComponentInParent<Tabs>();

    /// <summary>
    /// The nearest one that way, from a tile rather another tile than the lock on its corner, and from a lock a lock in line with it. Tab
    /// goes from the one to the other, and so does an arrow to the side where the row ends. In a row of tabs the open one comes first.
    /// </summary>
    /// <param name="current">The one that has the focus; null if it has gone from its place.</param>
    /// <param name="back">Where the keyboard came from, if this is the way back. A list may have moved on meanwhile.</param>
    public IFocusable? FindToward(Vector2 way, IFocusable? current, in Place place, IFocusable? back)
    {
        var here = place.Target;
        var list = here is Component { IsAlive: true } ? ListAround(here) : null;
        var from = list == null ? place.Bounds : Crop(place.Bounds, BoundsOf(list));
        if (back != null && IsInReach(back) && Vector2.Dot(MiddleOf(back) - from.Center, way) > 0)
            return back;

        var isPart = current != null && IsPart(current);
        var edge = Math.Max(1, Vector2.Dot(from.Max - from.Center, Vector2.Abs(way)));
        var ahead = host
            .Objects.FindAll<IFocusable>()
            .FindAll(other =>
                Vector2.Dot(MiddleOf(other) - from.Center, way) > edge
                && !LiesAside(from, SeenFrom(list, other), way)
                && !(way.Y != 0 && IsInListBeside(other))
                && IsInReach(other)
            );
        var next = FindNearest(ahead);
        if (next != null && way.Y != 0 && GapBetween(from, BoundsOf(next)).X > 0) // a tall tile begins before what lies below in its row
            next = FindNearest(ahead.FindAll(other => IsInRowOf(next, other))) ?? next;
        if (next != null && way.Y != 0 && ColumnBeside(here, next) is { } column)
            next = FindNearest(ahead.FindAll(other => IsWithin(other, column))) ?? next;
        if (next != null && way.Y != 0)
            next = FindNearest(ahead.FindAll(other => IsInListBefore(other, next))) ?? next;
        if (next != null && way.Y < 0 && list != null && ListAround(next) != list) // below a list lies the answer
            next = ahead.Find(other => IsAnswerBeside(other, next)) ?? next;
        if (way.Y != 0 && next != null && TabsAround(next) != TabsAround(here))
            next = FindOpenTab(next, ahead) ?? next;
        return next ?? (way.X != 0 ? FindPart(current, way) : null);

        IFocusable? FindNearest(List<IFocusable> targets) =>
            targets.MinBy(other =>
                (IsPart(other) != isPart || isPart && !IsInLine(other), IsInOtherRow(other), Distance(from, other, way))
            );

        bool IsInLine(IFocusable other) => Vector2.Dot(GapBetween(from, BoundsOf(other)), Vector2.One - Vector2.Abs(way)) == 0;

        bool IsAnswerBeside(IFocusable other, IFocusable next) =>
            other is Button { IsAnswer: true }
            && GapBetween(BoundsOf(next), BoundsOf(other)).Y == 0
            && GapBetween(BoundsOf(list!), BoundsOf(other)).X == 0;

        // No row of such a list is above or below
        bool IsInListBeside(IFocusable other) =>
            ListAround(other) is { } around && around != list && GapBetween(from, BoundsOf(around)) is { X: > 0, Y: 0 };

        bool IsInRowOf(IFocusable next, IFocusable other) =>
            GapBetween(from, BoundsOf(other)).X == 0 && GapBetween(BoundsOf(next), BoundsOf(other)).Y == 0;

        // Its rows may have buttons only at their end, far aside, or be few and far up, with something nearer beside the list
        bool IsInListBefore(IFocusable other, IFocusable next) =>
            ListAround(other) is { } around
            && around != list
            && BoundsOf(around) is var rows
            && GapBetween(from, rows).X == 0
            && GapBetween(rows, BoundsOf(next)) is var gap
            && (gap.Y > 0 && Vector2.Dot(MiddleOf(next) - rows.Center, way) > 0 || gap.X > 0 && GapBetween(from, BoundsOf(next)).X > 0);

        // Beside a row of a list lies, after the rest of the row, what stands beside the list at any height
        bool IsInOtherRow(IFocusable other) =>
            way.X != 0 && list != null && GapBetween(ListAround(other) == list ? from : BoundsOf(list), BoundsOf(other)).Y > 0;
    }

    /// <summary>The outermost one on that side of the widget.</summary>
    private IFocusable? FindPart(IFocusable? whole, Vector2 way) =>
        whole == null
            ? null
            : host
                .Objects.FindAll<IFocusable>()
                .FindAll(other => WholeOf(other) == whole && Vector2.Dot(MiddleOf(other) - MiddleOf(whole), way) > 0 && IsInReach(other))
                .MaxBy(other => Vector2.Dot(MiddleOf(other), way));

    /// <summary>Another one in sight in the list: where the keyboard came from, or else the nearest.</summary>
    public IFocusable? FindInSight(ScrollView list, IFocusable here, in Rect bounds, IFocusable? before)
    {
        var from = bounds;
        return FindAllIn(list).Where(other => other != here).MinBy(other => (other != before, Distance(from, other, Vector2.UnitY)));
    }

    /// <summary>The nearest to that place, rather one that is not cut off, and from a tile a tile.</summary>
    public IFocusable? FindOnPage(ScrollView list, IFocusable here, in Rect place)
    {
        var (from, isPart) = (place, IsPart(here));
        return FindAllIn(list).MinBy(other => (!ShowsWhole(list, other), IsPart(other) != isPart, Distance(from, other, Vector2.UnitY)));
    }

    /// <summary>The first or last thing in a list, line by line.</summary>
    /// <param name="way">1 for the last.</param>
    public IFocusable? FindAtEnd(ScrollView list, IFocusable here, int way)
    {
        var isPart = IsPart(here);
        return FindAllIn(list).MinBy(other => (IsPart(other) != isPart, MathF.Round(way * EdgeOf(other)), -way * BoundsOf(other).X));

        float EdgeOf(IFocusable other) => way > 0 ? BoundsOf(other).Y : BoundsOf(other).Max.Y;
    }

    private List<IFocusable> FindAllIn(ScrollView list) =>
        host.Objects.FindAll<IFocusable>().FindAll(other => ListAround(other) == list && IsInReach(other));

    public static bool ShowsWhole(ScrollView list, IFocusable target)
    {
        var (view, bounds) = (BoundsOf(list), BoundsOf(target));
        return view.Contains(bounds.Min + Vector2.One) && view.Contains(bounds.Max - Vector2.One);
    }

    /// <summary>The same place beyond the end of the list.</summary>
    /// <param name="way">1 for the lower or right end.</param>
    public static Rect Beyond(ScrollView list, in Rect place, int way)
    {
        var (view, axis) = (BoundsOf(list), list.Vertical ? -Vector2.UnitY : Vector2.UnitX);
        var min = place.Min + view.Size * axis * way;
        return Rect.FromCorners(min, min + place.Size);
    }

    /// <summary>A button that leads out of its screen, such as the cross on the corner of a dialog.</summary>
    public static bool IsWayOut(IFocusable target) =>
        target is Button { IsWayOut: true }
        || ((Component)target).GameObject.Rectangle is { } place && (HangsOnCorner(place) || HangsOnCorner(place.Parent as RectTransform));

    private static bool HangsOnCorner(RectTransform? place) => place is { Floating: true } && place.AnchorMin == Vector2.One;

    /// <summary>
    /// Far to the left or right of a button there may be one that stands a little lower, and right beside it one that begins higher than it
    /// ends. Those are not below it.
    /// </summary>
    private static bool LiesAside(in Rect from, in Rect to, Vector2 way)
    {
        var aside = Vector2.Dot(GapBetween(from, to), Vector2.One - Vector2.Abs(way));
        var ahead = Vector2.Dot(to.Center - from.Center, way);
        var isBeside = aside > 0 && ahead < Vector2.Dot(from.Size + to.Size, Vector2.Abs(way)) / 2 - 1;
        return isBeside || aside > ahead * (way.X != 0 ? 1 : 5);
    }

    /// <summary>The column of a widget, if the other one stands in a column beside it: up and down lead on in the own one first.</summary>
    private static Transform? ColumnBeside(IFocusable target, IFocusable other)
    {
        var column = (target as Component)?.Transform;
        while (column?.Parent is { } around && !IsWithin(other, around))
            column = around;
        return column?.Parent?.GameObject.GetComponent<Panel>() is { Layout: Layout.Row } ? column : null;
    }

    private static bool IsWithin(IFocusable target, Transform place)
    {
        var part = ((Component)target).Transform;
        while (part != null && part != place)
            part = part.Parent;
        return part != null;
    }

    /// <summary>
    /// Counts from edge to edge, so that below a row comes the next row, even a shorter one; to the side it stays in its row while that goes
    /// on. Of those that lie alike the one with the nearest middle wins, and below a wide row the main answer, not "Cancel".
    /// </summary>
    private static float Distance(Rect from, IFocusable target, Vector2 way)
    {
        var to = BoundsOf(target);
        var weights = way.X != 0 ? new Vector2(1, 30) : Vector2.One;
        return Vector2.Dot(GapBetween(from, to), weights)
            + Vector2.Distance(from.Center, to.Center) / 20
            - (target is Button { IsAnswer: true } ? 1 : 0);
    }

    private static Vector2 GapBetween(in Rect from, in Rect to) =>
        Vector2.Max(Vector2.Zero, Vector2.Max(to.Min - from.Max, from.Min - to.Max));

    /// <summary>Of a row in another list only what is in sight there.</summary>
    private static Rect SeenFrom(ScrollView? list, IFocusable target) =>
        ListAround(target) is { } around && around != list ? Crop(BoundsOf(target), BoundsOf(around)) : BoundsOf(target);

    /// <summary>What is left of it within the frame, if only a line on its edge.</summary>
    private static Rect Crop(in Rect part, in Rect frame) =>
        Rect.FromCorners(Vector2.Clamp(part.Min, frame.Min, frame.Max), Vector2.Clamp(part.Max, frame.Min, frame.Max));

    public static ScrollView? ListAround(IFocusable target) => HitTest.FindHandler<ScrollView>(((Component)target).GameObject.Rectangle);

    private static bool IsPart(IFocusable target) => WholeOf(target) != null;

    /// <summary>The widget in which it lies.</summary>
    public static IFocusable? WholeOf(IFocusable target) =>
        HitTest.FindHandler<IFocusable>(((Component)target).Transform.Parent as RectTransform);

    public static Vector2 MiddleOf(IFocusable target) => BoundsOf(target).Center;

    public static Rect BoundsOf(object target) =>
        ((Component)target).GameObject.Rectangle is { } rectangle
            ? Rect.FromCorners(rectangle.ToScreen(rectangle.Rect.Min), rectangle.ToScreen(rectangle.Rect.Max))
            : default;

    private bool IsInReach(IFocusable target) =>
        IsReachable(target) && !FillsScreen(target) && (!Area.IsAlive() || IsWithin(target, Area.Transform));

    /// <summary>The button that has come over it and fills the screen.</summary>
    public Button? FindCover(IFocusable target) =>
        HitTest.FindHandler<IFocusable>(HitTest.Find(host.Interface.Canvases, MiddleOf(target))) is Button cover
        && FillsScreen(cover)
        && !IsWithin(target, cover.Transform)
            ? cover
            : null;

    /// <summary>It hears a click anywhere. Nobody would see the frame around it, and the dialog on it has buttons of its own.</summary>
    private bool FillsScreen(IFocusable target)
    {
        var bounds = BoundsOf(target);
        return bounds.Contains(Vector2.One) && bounds.Contains(host.Interface.Middle * 2 - Vector2.One);
    }

    /// <summary>It is switched on, nothing covers its middle, and it has a size: a button whose text is hidden may have none.</summary>
    public bool IsReachable(IFocusable target)
    {
        if (!IsUsable(target) || BoundsOf(target) is { Width: < 1 } or { Height: < 1 })
            return false;
        return HitTest.FindHandler<IFocusable>(HitTest.Find(host.Interface.Canvases, MiddleOf(target))) == target;
    }

    public static bool IsUsable(IFocusable target) => target is Component { IsActiveAndEnabled: true } && target.CanFocus;

    /// <summary>Where a widget lies, or lay when it was switched off or went away.</summary>
    public readonly record struct Place(IFocusable Target, Rect Bounds, Canvas? Canvas)
    {
        public static Place Of(IFocusable target) => new(target, BoundsOf(target), ((Component)target).GetComponentInParent<Canvas>());

        /// <summary>The next key can go on from there. When the whole page around it has gone, another page begins at its top.</summary>
        public bool IsOpen => Canvas is { IsActiveAndEnabled: true } && !WentWithPage(Target, Canvas);

        /// <summary>It was put away with its dialog, or what was switched off around it is no mere row or tile.</summary>
        private static bool WentWithPage(IFocusable target, Canvas canvas)
        {
            if (target is not Component { IsAlive: true } widget)
                return false;
            var (gone, place) = (default(RectTransform), widget.Transform);
            for (; place != null && place.GameObject != canvas.GameObject; place = place.Parent)
                if (!place.GameObject.ActiveSelf && place is RectTransform part)
                    gone = part;
            return place == null || gone != null && AreaOf(gone) > AreaOf(canvas.GameObject.Rectangle!) / SmallestPage;
        }

        private static float AreaOf(RectTransform place) => place.Rect.Width * place.Rect.Height;
    }
}
