namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// Waits until a screen has opened and its animations have ended. The task must start before the screen opens.
/// </summary>
public class WaitUINodeTask(UIMessenger uiMessenger, GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    /// <summary>Can be used instead of a name, to wait for any screen.</summary>
    public const string ANY_NODE = "Special_AnyScreen";
    const string NODE_TRANSITION_ENDED = "NodeTransitionEnded";

    string _waitNodeName;
    bool _isTransitionComplete;
    bool _isNodeLoaded;

    protected override double TimeoutInSeconds => 60;

    public WaitUINodeTask Init(string waitNodeName)
    {
        _waitNodeName = waitNodeName;
        return this;
    }

    public override void Start()
    {
        base.Start();
        if (string.IsNullOrEmpty(_waitNodeName))
        {
            TaskComplete();
            return;
        }

        // Waits for both, in any order.
        uiMessenger.Subscribe(NODE_TRANSITION_ENDED, OnTransitionEnded);
        Channel.AddHandler<EnterNodeMessage>(OnNodeEntered);
    }

    public override void Dispose()
    {
        base.Dispose();
        uiMessenger.Unsubscribe(NODE_TRANSITION_ENDED, OnTransitionEnded);
        Channel.RemoveHandler<EnterNodeMessage>(OnNodeEntered);
    }

    void OnTransitionEnded(UIMessage message)
    {
        _isTransitionComplete = true;
        TryFinish();
    }

    void OnNodeEntered(EnterNodeMessage message)
    {
        if (_waitNodeName != ANY_NODE && message.Node.Name != _waitNodeName)
            return;
        // The message comes twice: when the screen starts to open, and when it is open.
        if (message.isStarted)
        {
            _isTransitionComplete = false;
            _isNodeLoaded = false;
        }
        else
        {
            _isNodeLoaded = true;
            TryFinish();
        }
    }

    void TryFinish()
    {
        if (_isTransitionComplete && _isNodeLoaded)
            Clock.NextFrame(TaskComplete); // By then, all other receivers have handled the message, too.
    }
}
