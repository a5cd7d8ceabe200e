namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>
/// Ends every service and all that the client has made or loaded, and builds the project's services anew.
/// </summary>
public sealed class ClearAllTask(ClientApplication application, GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        ResourceManager.Instance.UnloadAll();
        Clock.Next(() =>
        {
            application.Build();
            TaskComplete();
        });
    }
}
