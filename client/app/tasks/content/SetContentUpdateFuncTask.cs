namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;

/// <summary>Tells the content system which server its packs come from.</summary>
public sealed class SetContentUpdateFuncTask(GameMessenger gameMessenger, HostController hostController)
    : BaseTask(gameMessenger)
{
    string cdnPath = "";

    public override void Start()
    {
        base.Start();
        ContentSystem.InternalIdTransform = Transform;
        TaskComplete();
    }

    string Transform(string internalId)
    {
        if (!hostController.IsHostDataReceived)
            return internalId;
        if (cdnPath == "")
            cdnPath = hostController.CurrentConnectData.Host.CDN;
        return internalId.Replace(CatalogConst.NEED_REPLACE_CODE_PHRASE, cdnPath);
    }
}
