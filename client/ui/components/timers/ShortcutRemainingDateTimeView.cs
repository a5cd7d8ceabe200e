namespace Korvo.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.InGameEvents;

/// <summary>
/// Shows the remaining time of an event, and raises <see cref="EventEndedSignal"/> when it has run out.
/// </summary>
public sealed class ShortcutRemainingDateTimeView : DateTimeDataView
{
    GameMessenger _gameMessenger;
    BaseInGameEvent _event;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    protected override void Created()
    {
        base.Created();
        _viewModel.AddOnUpdate(nameof(ShortcutRemainingDateTimeView), UpdateData);
    }

    protected override void Destroyed()
    {
        _viewModel?.RemoveOnUpdate(nameof(ShortcutRemainingDateTimeView), UpdateData);
        base.Destroyed();
    }

    protected override void UpdateData() => SetOutput(null);

    protected override void SetOutput(object obj)
    {
        // The view has no data name. It always shows the event of its list element.
        _event = (_viewModel as SubDataViewModel)?.Object as BaseInGameEvent;
        if (_event != null)
            base.SetOutput(_event.TimeLeft);
    }

    protected override void LateFrame()
    {
        if (_event != null && CurrentTime <= TimeSpan.Zero)
            _gameMessenger.RaiseEvent(new EventEndedSignal { Event = _event });
    }
}
