namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Waits until the player has chosen how to sign in. The login itself follows in <see cref="MetaServerInitTask"/>.
/// </summary>
public sealed class WaitForLoginCompleteTask : BaseTask
{
    readonly UIMessenger _uiMessenger;

    /// <summary>Despite its name, this only means that the player has chosen how to sign in.</summary>
    bool _wasLoggedIn;

    public WaitForLoginCompleteTask(GameMessenger gameMessenger, UIMessenger uiMessenger)
        : base(gameMessenger)
    {
        _uiMessenger = uiMessenger;
        // The login screen can raise this before the task starts.
        uiMessenger.Subscribe(TRY_LOGIN, OnLoginRequested);
    }

    public override void Start()
    {
        base.Start();
        if (_wasLoggedIn)
            TaskComplete();
    }

    public override void Dispose()
    {
        base.Dispose();
        _uiMessenger.Unsubscribe(TRY_LOGIN, OnLoginRequested);
    }

    void OnLoginRequested(UIMessage message)
    {
        _wasLoggedIn = true;
        TaskComplete();
    }
}
