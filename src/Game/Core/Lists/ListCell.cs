using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

public abstract partial class ListView
{
    /// <summary>An object that shows one row after another.</summary>
    private sealed class ListCell
    {
        private readonly CellPool _pool;
        private readonly Button? _button;
        private readonly PointerTrigger? _trigger;
        private readonly Action _click;
        private readonly Action<PointerEvent> _touch;

        public ListCell(ListView list, CellPool pool, GameObject template)
        {
            _pool = pool;
            GameObject = template.Clone(list.contentView, active: true);
            _button = GameObject.GetComponent<Button>();
            _trigger = GameObject.GetComponent<PointerTrigger>();
            _click = () => list.OnClicked(Row);
            _touch = _ => list.OnClicked(Row);
            list.Hang(GameObject.Rectangle!, 0);
        }

        public GameObject GameObject { get; }
        public int Row { get; set; }
        public long ID { get; set; }

        /// <summary>
        /// The player has reached something on it with the keys, if only before it was scrolled out of sight or opened a dialog.
        /// </summary>
        public bool HasKeyboard => Host.Current.Interface.Focus is var focus && (Holds(focus.Home) || focus.Openers.Any(Holds));

        /// <summary>Replaces what the last row's filler made of the button.</summary>
        public void ListenToClicks()
        {
            if (_button != null)
                _button.Clicked.Set(_click);
            else
                _trigger?.Clicked.Set(_touch);
        }

        public void Leave() => _pool.Leave(this);

        private bool Holds(IFocusable? target)
        {
            var place = (target as Component)?.OrNull()?.Transform;
            while (place != null && place != GameObject.Transform)
                place = place.Parent;
            return place != null;
        }
    }

    /// <summary>The objects of one template that have no row at the moment.</summary>
    private sealed class CellPool
    {
        private readonly GameObject? _template;
        private readonly Queue<ListCell> _leaving = [];
        private readonly Stack<ListCell> _parked = [];
        private readonly List<Component> _components = [];

        /// <summary>No other row gets this one: where the player is with the keys stays there.</summary>
        public ListCell? Kept { get; private set; }

        public CellPool(GameObject? template)
        {
            _template = template;
            template?.SetActive(false);
        }

        /// <summary>
        /// It lost its row but stays visible: the next row may take it at once, and what looks the same is not painted again.
        /// </summary>
        public void Leave(ListCell cell)
        {
            if (!cell.HasKeyboard)
                _leaving.Enqueue(cell);
            else
            {
                Release();
                Kept = cell;
            }
        }

        public ListCell Take(ListView list, int row)
        {
            if (Kept is { } cell && cell.Row == row)
            {
                Kept = null;
                Restart(cell.GameObject);
            }
            else if (_leaving.TryDequeue(out cell))
                Restart(cell.GameObject);
            else if (!_parked.TryPop(out cell))
                cell = new ListCell(list, this, _template!);
            cell.GameObject.SetActive(true);
            return cell;
        }

        public void HideRest()
        {
            if (Kept is { HasKeyboard: false })
                Release();
            Kept?.GameObject.SetActive(false);
            while (_leaving.TryDequeue(out var cell))
            {
                cell.GameObject.SetActive(false);
                _parked.Push(cell);
            }
        }

        private void Release()
        {
            if (Kept != null)
                _leaving.Enqueue(Kept);
            Kept = null;
        }

        /// <summary>Ends what still runs for the last row.</summary>
        private void Restart(GameObject cell)
        {
            cell.CollectComponents(_components);
            if (_components.Exists(static component => component.HasRoutines))
                cell.SetActive(false);
            _components.Clear();
        }
    }
}
