namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.UI;

/// <summary>Waits until the player signs in. Ends at once if this has happened before the task starts.</summary>
public sealed class WaitForLoginCompleteTask : BaseTask
{
    const string TRY_LOGIN = "TryLogin";

    readonly UIMessenger _uiMessenger;
    bool _wasLoggedIn;

    public WaitForLoginCompleteTask(GameMessenger gameMessenger, UIMessenger uiMessenger)
        : base(gameMessenger)
    {
        _uiMessenger = uiMessenger;
        uiMessenger.Subscribe(TRY_LOGIN, TryLogin);
    }

    public override void Start()
    {
        base.Start();
        if (_wasLoggedIn)
            TaskComplete();
    }

    public override void Dispose() => _uiMessenger.Unsubscribe(TRY_LOGIN, TryLogin);

    void TryLogin(UIMessage message)
    {
        _wasLoggedIn = true;
        TaskComplete();
    }
}
