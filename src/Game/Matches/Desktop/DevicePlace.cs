namespace Hubbub.Game.Matches;

/// <summary>Lies in one part of the screen for keys and mouse, and in another for a touch screen, where thumbs cover the corners.</summary>
public sealed class DevicePlace : Component
{
    public Transform desk = null!,
        touch = null!;

    protected override void OnUpdate()
    {
        var place = Host.Current.Input.UsesTouch ? touch : desk;
        if (Transform.Parent != place)
            Transform.SetParent(place, keepWorldPlacement: false);
    }
}
