namespace Korvo.Net;

/// <summary>The account has been signed in elsewhere: the close that follows is no failure.</summary>
public sealed class KickByDeviceLogic(MetaServerInitController metaServerInitController) : IClientLogic
{
    public void Event(string jsonObject) => metaServerInitController.WasKickedByDevice();
}
