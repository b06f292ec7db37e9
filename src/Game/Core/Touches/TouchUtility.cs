using Hubbub.Engine.Input;

namespace Hubbub.Game.Core;

/// <summary>Knows which finger belongs to which control, so that the pad, the camera and the builder never follow the same one.</summary>
public static class TouchUtility
{
    /// <summary>The taken fingers, each with the frame in which that happened.</summary>
    private static readonly HostLocal<Dictionary<int, long>> touchIDs = new(() => []);

    public static void HandleTouchBegin(int touchID)
    {
        if (!IsTouching(touchID))
            touchIDs.Value[touchID] = Time.Frame;
    }

    public static void HandleTouchEnd(int touchID) => touchIDs.Value.Remove(touchID);

    /// <summary>A control has taken the finger. That ends when the finger is gone, even if the control forgets to say so.</summary>
    public static bool IsTouching(int touchID)
    {
        if (!touchIDs.Value.TryGetValue(touchID, out var frame))
            return false;
        // The mouse is the same finger each time: a press that is younger than the claim is another one.
        if (Host.Current.Input.TryGetTouch(touchID, out var touch) && (touch.Phase != TouchPhase.Began || frame == Time.Frame))
            return true;
        HandleTouchEnd(touchID);
        return false;
    }

    /// <summary>The first finger on the screen that no control has taken.</summary>
    /// <param name="check">Leaves out fingers on the interface.</param>
    public static Touch? GetFreeTouch(bool check)
    {
        var touches = Inputs.Touches;
        for (var i = 0; i < touches.Count; i++) // asked in every frame of a match
            if (touches[i] is { IsDown: true } touch && !IsTouching(touch.Finger) && !(check && IsOnInterface(touch)))
                return touch;
        return MouseLook.Touch;
    }

    public static Touch? GetTouch(int touchID, bool check)
    {
        if (touchID == MouseLook.Finger)
            return MouseLook.Touch;
        return Host.Current.Input.TryGetTouch(touchID, out var touch) && !(check && IsOnInterface(touch)) ? touch : null;
    }

    private static bool IsOnInterface(in Touch touch) => Host.Current.Interface.IsPointerOver(touch.Finger);
}
