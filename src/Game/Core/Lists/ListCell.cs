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

        /// <summary>Replaces what the last row's filler made of the button.</summary>
        public void ListenToClicks()
        {
            if (_button != null)
                _button.Clicked.Set(_click);
            else
                _trigger?.Clicked.Set(_touch);
        }

        public void Leave() => _pool.Leave(this);
    }

    /// <summary>The objects of one template that have no row at the moment.</summary>
    private sealed class CellPool
    {
        private readonly GameObject? _template;
        private readonly Queue<ListCell> _leaving = [];
        private readonly Stack<ListCell> _parked = [];
        private readonly List<Component> _components = [];

        public CellPool(GameObject? template)
        {
            _template = template;
            template?.SetActive(false);
        }

        /// <summary>
        /// It lost its row but stays visible: the next row may take it at once, and what looks the same is not painted again.
        /// </summary>
        public void Leave(ListCell cell) => _leaving.Enqueue(cell);

        public ListCell Take(ListView list)
        {
            if (_leaving.TryDequeue(out var cell))
                Restart(cell.GameObject);
            else if (!_parked.TryPop(out cell))
                cell = new ListCell(list, this, _template!);
            cell.GameObject.SetActive(true);
            return cell;
        }

        public void HideRest()
        {
            while (_leaving.TryDequeue(out var cell))
            {
                cell.GameObject.SetActive(false);
                _parked.Push(cell);
            }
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
