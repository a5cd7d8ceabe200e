namespace Korvo.Tutorial;

using Korvo.UI;

/// <summary>Waits until the main screen is free and it is this tutorial's turn, and then completes its quest.</summary>
public abstract class MainScreenTutorial : UberTutorialUnit
{
    MainScreenWaiter.MainScreenWaiterElement _waiter;

    protected virtual int Order => MainScreenOrder.Lesson;

    protected override void InnerAction()
    {
        base.InnerAction();
        // Never calls back before the end of the frame.
        _waiter = _mainScreenWaiter.AddWaitElement(Order, _ => OnMainScreenFree(), isNeedAutoRemove: true);
    }

    // Also ends the tutorial's turn on the main screen. Otherwise, if the script ended early, no other code would get a
    // turn.
    public override void Dispose()
    {
        base.Dispose();
        if (_waiter != null)
            _mainScreenWaiter.RemoveWaiter(_waiter);
        _waiter = null;
    }

    protected virtual void OnMainScreenFree() => Complete();

    protected void Complete()
    {
        if (_waiter == null)
            return; // The script has ended meanwhile.
        RaiseCompleteSignal();
        Dispose();
    }
}
