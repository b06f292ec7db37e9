namespace Hubbub.Game.Session;

// Push messages: the world server learns the address of this device.
public sealed partial class PlatformManager
{
    private string _pushToken = "";

    /// <summary>Tells the server; the sign-in calls it, for an address that came before.</summary>
    public void SendPushToken()
    {
        if (_pushToken != "")
            WorldClient.Get().SendPacket(new UpdatePushToken { pushToken = _pushToken });
    }

    private void StartPushMessages()
    {
        var dispatcher = Host.Current.Dispatcher;
        OutsideServices.PushMessages?.Start(token =>
            dispatcher.Post(() =>
            {
                _pushToken = token;
                if (WorldClient.Get().connected && EdgeClient.Get().connected)
                    SendPushToken();
            })
        );
    }
}
