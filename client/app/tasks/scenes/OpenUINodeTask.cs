/*
 * Raises the name from Init as a UI message and completes right after it, without waiting for an
 * answer from the screen.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.UI;

/// <summary>Switches to another screen.</summary>
public sealed class OpenUINodeTask(GameMessenger gameMessenger, UIMessenger uiMessenger) : BaseTask(gameMessenger)
{
    string _nodeName;

    public OpenUINodeTask Init(string nodeName)
    {
        _nodeName = nodeName;
        return this;
    }

    public override void Start()
    {
        base.Start();
        uiMessenger.Raise(_nodeName);
        TaskComplete();
    }
}
