namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Net;

/// <summary>Drops a token that another game or another server has issued.</summary>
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
