namespace Korvo.Net;

/// <summary>The player has signed in on another device, so the server will close this connection.</summary>
public sealed class KickByDeviceLogic(MetaServerInitController metaServerInitController) : IClientLogic
{
    public void Event(string jsonObject) => metaServerInitController.WasKickedByDevice();
}
