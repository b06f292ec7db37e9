using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>A chat as on a slow machine: Return opens its field and sends the line. <c>.ci/type-with-ibus</c> reads what it prints.</summary>
public sealed class TypingPage : Column
{
    private const int FrameTime = 50; // milliseconds

    public InputField line = null!;

    private bool _wasOpen;

    protected override void OnStart() => line.Submitted.Add(text => Console.WriteLine($"sent {text}"));

    protected override void OnUpdate()
    {
        Thread.Sleep(FrameTime);
        if (Inputs.IsPressed(Key.Return) && !line.IsEditing)
            line.Focus();
        if (line.IsEditing == _wasOpen)
            return;
        _wasOpen = line.IsEditing;
        line.Text = "";
        Console.WriteLine(_wasOpen ? "open" : "closed");
    }
}
