/*
 * Installs a function that turns content ids into download addresses. The task completes at once,
 * but the function stays in use and reads the host data only when it is called.
 */
namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;

/// <summary>Sets the address of the server from which the content system downloads packs.</summary>
public sealed class SetContentUpdateFuncTask(GameMessenger gameMessenger, HostController hostController)
    : BaseTask(gameMessenger)
{
    string cdnPath = "";

    public override void Start()
    {
        base.Start();
        ContentSystem.InternalIdTransform = GetDownloadAddress;
        TaskComplete();
    }

    string GetDownloadAddress(string internalId)
    {
        if (!hostController.IsHostDataReceived)
            return internalId;
        // The address is read at the first call after the host data has arrived and is then reused
        // for later ids.
        if (cdnPath == "")
            cdnPath = hostController.CurrentConnectData.Host.CDN;
        return internalId.Replace(CatalogConst.NEED_REPLACE_CODE_PHRASE, cdnPath);
    }
}
