namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.UI;

/// <summary>Waits until whichever screen comes next has come to rest.</summary>
[Unused]
public sealed class WaitAnyUINodeTask : WaitUINodeTask
{
    public WaitAnyUINodeTask(UIMessenger uiMessenger, GameMessenger gameMessenger)
        : base(uiMessenger, gameMessenger) => Init(ANY_NODE);
}
