namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.UI;
using static Korvo.UI.MainScreenWaiter;

/// <summary>
/// Fires when the main screen is free and it is this tutorial's turn. Nothing else gets a turn until the script calls
/// Free on the output IsFree, or ends.
/// </summary>
[Unused]
public sealed class MainScreenOpenTrigger : TutorialTrigger
{
    ValueInput<int> Order;
    readonly List<MainScreenWaiterElement> _waiters = [];
    MainScreenWaiter _mainScreenWaiter;
    MainScreenWaiterElement _isMainScreenFree;

    [Inject]
    void Construct(MainScreenWaiter mainScreenWaiter) => _mainScreenWaiter = mainScreenWaiter;

    protected override void Definition()
    {
        base.Definition();
        Order = ValueInput(nameof(Order), 0);
        ValueOutput("IsFree", _ => _isMainScreenFree);
    }

    protected override void Subscribe() =>
        _waiters.Add(_mainScreenWaiter.AddWaitElement(_flow.GetValue(Order), OnMainScreenOpen, isNeedAutoRemove: true));

    // Does nothing, because the tutorial's turn continues during the next steps of the script.
    protected override void Unsubscribe() { }

    protected override void Uninstantiate()
    {
        base.Uninstantiate();
        foreach (var waiter in _waiters)
            _mainScreenWaiter.RemoveWaiter(waiter);
        _waiters.Clear();
    }

    void OnMainScreenOpen(MainScreenWaiterElement element)
    {
        _isMainScreenFree = element;
        Fire();
    }
}
