namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Net;

/// <summary>Clears the data of the previous connection.</summary>
public sealed class CreateConnectDataTask(GameMessenger gameMessenger, HostController hostController)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        hostController.Init();
        TaskComplete();
    }
}
