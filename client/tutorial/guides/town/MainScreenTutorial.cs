namespace Korvo.Tutorial;

using Korvo.UI;

/// <summary>
/// Waits for its turn on the idle main screen, and ends with it. On the map it points at the way back.
/// </summary>
public abstract class MainScreenTutorial : UberTutorialUnit
{
    MainScreenWaiter.MainScreenWaiterElement _waiter;

    protected virtual int Order => MainScreenOrder.Lesson;

    protected override void InnerAction()
    {
        base.InnerAction();
        _waiter = _mainScreenWaiter.AddWaitElement(Order, _ => OnMainScreen(), true);
    }

    // Nobody else would get a turn if the script ended in the middle of this one.
    public override void Dispose()
    {
        base.Dispose();
        if (_waiter != null)
            _mainScreenWaiter.RemoveWaiter(_waiter);
        _waiter = null;
    }

    protected virtual void OnMainScreen() => Complete();

    protected void Complete()
    {
        if (_waiter == null)
            return; // The script has ended meanwhile.
        RaiseCompleteSignal();
        Dispose();
    }
}
