using Hubbub.Engine.Input;

namespace Hubbub.Game.Core;

/// <summary>Knows which finger belongs to which control, so that the pad, the camera and the builder never follow the same one.</summary>
public static class TouchUtility
{
    private static readonly HostLocal<List<int>> touchIDs = new(() => []);

    public static void HandleTouchBegin(int touchID)
    {
        if (!IsTouching(touchID)) touchIDs.Value.Add(touchID);
    }

    public static void HandleTouchEnd(int touchID) => touchIDs.Value.Remove(touchID);

    /// <summary>A control has taken the finger. That ends when the finger is gone, whether or not the control has said so.</summary>
    public static bool IsTouching(int touchID)
    {
        if (touchIDs.Value.Contains(touchID) && !Host.Current.Input.TryGetTouch(touchID, out _)) HandleTouchEnd(touchID);
        return touchIDs.Value.Contains(touchID);
    }

    /// <summary>The first finger on the screen that no control has taken.</summary>
    /// <param name="check">Leaves out fingers on the interface.</param>
    public static Touch? GetFreeTouch(bool check)
    {
        foreach (var touch in Inputs.Touches)
            if (touch.IsDown && !IsTouching(touch.Finger) && !(check && IsOnInterface(touch)))
                return touch;
        return null;
    }

    public static Touch? GetTouch(int touchID, bool check) =>
        Host.Current.Input.TryGetTouch(touchID, out var touch) && !(check && IsOnInterface(touch)) ? touch : null;

    private static bool IsOnInterface(in Touch touch) => Host.Current.Interface.IsPointerOver(touch.Finger);
}
