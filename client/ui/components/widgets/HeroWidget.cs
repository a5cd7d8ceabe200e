namespace Korvo.UI;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Removes the events about the last selected hero from <see cref="GameEventBuffer"/>, where they would accumulate.
/// </summary>
[Unused]
public sealed class HeroWidget : Component
{
    UIMessenger _uiMessanger;

    [Inject]
    void Construct(UIMessenger uiMessenger) => _uiMessanger = uiMessenger;

    protected override void Started()
    {
        _uiMessanger.Subscribe(LAST_SELECTED_HERO, TakeEvent);
        TakeEvent(null);
    }

    protected override void Destroyed() => _uiMessanger.Unsubscribe(LAST_SELECTED_HERO, TakeEvent);

    void TakeEvent(UIMessage message) => GameEventBuffer.TakeLast(LAST_SELECTED_HERO);
}
