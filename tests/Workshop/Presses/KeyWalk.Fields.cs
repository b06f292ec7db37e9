using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

// Writing in a field, with a click on something else in between.
public sealed partial class KeyWalk
{
    /// <summary>How long a slow writer rests between two letters, in seconds.</summary>
    private const float SlowTyping = 2;

    /// <summary>
    /// Writes a line with something else in between. What comes next arrives in the field, or Return does nothing with what has come up
    /// instead.
    /// </summary>
    private void WriteOn()
    {
        var fields = FindFields();
        foreach (var page in fields.Select(static each => each.Page).Distinct())
            if (TurnTo(page))
                EndLine($"opened {page}".Trim(), written: null);
        foreach (var (page, field, beside) in fields)
            if (TurnTo(page) && field.Click(_preview) && Focus.Current is InputField written)
                WriteOn(written, beside);
    }

    /// <summary>Each field with each thing beside it; none for a message that comes by itself.</summary>
    private List<(string Page, Target Field, Target? Beside)> FindFields()
    {
        var found = new List<(string, Target, Target?)>();
        if (!Return() || _screen == null)
            return found;
        foreach (var page in _preview.TurnPages(_screen))
        {
            var touchable = _preview.Touchable().FindAll(thing => IsPart(thing, _screen));
            foreach (var field in touchable.FindAll(static thing => thing.GetComponent<InputField>() is { Interactable: true }))
            {
                found.Add((page, Target.Of(field, touchable), null));
                foreach (var alike in touchable.Where(IsBeside).GroupBy(Target.NameOf))
                    found.Add((page, Target.Of(field, touchable), Target.Of(alike.First(), touchable)));
            }
        }
        return found;

        static bool IsBeside(GameObject thing) => thing.GetComponentInParent<InputField>() == null;
    }

    private bool TurnTo(string page) => Return() && (_screen == null || _preview.TurnPages(_screen).Contains(page));

    private void WriteOn(InputField field, Target? beside)
    {
        _hand.Type(('m', Key.M));
        if (beside == null)
            GameManager.Get().SpawnPopup_Alert(Popup_Alert.Type.YES_NO, "Hello?");
        else if (!beside.Click(_preview))
            return;
        _preview.Wait(0.3f);
        if (_preview.Host.Objects.FindAll<Dropdown>().Exists(static list => list.IsOpen))
            _hand.Hold(Key.Escape);
        if (Top is not { IsModal: true })
            return; // who closes the dialog has done with it
        EndLine(beside?.Name ?? "a message", field);
    }

    /// <param name="written">The field in which the line began, if any.</param>
    private void EndLine(string name, InputField? written)
    {
        var before = ReadFields();
        _hand.Type(('e', Key.E));
        var isLost = ReadFields() == before;
        _preview.Wait(SlowTyping);
        _hand.Hold(Key.Return);
        if (isLost && _hand.Pressed.Count > 0)
            Report(name, $"then a line that reaches no field presses {string.Join(", ", _hand.Pressed.Select(NameOf))} with Return");
        else if (isLost && written != null && IsThere && Focus.IsReachable(written))
            Report(name, $"takes the caret from {written.Name}");
    }

    private string ReadFields() => string.Join('\n', _preview.Host.Objects.FindAll<InputField>().Select(static field => field.Text));
}
