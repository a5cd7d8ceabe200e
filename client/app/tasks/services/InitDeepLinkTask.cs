/*
 * Initializes the deep link manager during the start and completes without waiting for a link.
 */
namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;

public sealed class InitDeepLinkTask(GameMessenger gameMessenger, DeepLinkManager deepLinkManager)
    : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        deepLinkManager.Initialize();
        TaskComplete();
    }
}
