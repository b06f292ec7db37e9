namespace Hubbub.Game.Matches;

/// <summary>Shows one of the numbers that all players of a field share; see <see cref="Scene_Game.GetFieldVar"/>.</summary>
public abstract class FieldVarTrigger : EventBehaviour
{
    public int fieldVarID = -1;

    private long _oldValue = -1;

    public override void HandleEvent(GameEvent e)
    {
        if (e.Concerns(fieldVarID))
            ShowChange();
    }

    protected void ShowChange()
    {
        var value = Scene_Game.Get()?.GetFieldVar(fieldVarID) ?? 0;
        if (value == _oldValue)
            return;
        _oldValue = value;
        Show(value);
    }

    protected abstract void Show(long value);
}
