namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Net;

/// <summary>Deletes the token if it belongs to another game or server.</summary>
public sealed class RemoveOldToken(
    GameMessenger gameMessenger,
    HostController hostController,
    MetaServerToken metaServerToken
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        if (hostController.CurrentConnectData.Host.AppId != metaServerToken.AppId)
        {
            TokenHelper.DeleteToken();
            metaServerToken.ClearToken();
        }
        TaskComplete();
    }
}
