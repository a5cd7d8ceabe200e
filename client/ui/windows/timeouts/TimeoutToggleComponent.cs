namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// The box "do not ask again" in a screen with its own question. The button that confirms the question calls
/// <see cref="TryStartTimeOut"/>.
/// </summary>
public sealed class TimeoutToggleComponent : Component
{
    [Authored("kind")]
    TimeoutType _timeoutType;

    [Authored]
    Toggle _toggle;
    TimeoutsStorage _timeouts;

    [Inject]
    void Construct(TimeoutsStorage timeouts) => _timeouts = timeouts;

    protected override void OnEnabled()
    {
        _toggle = _toggle.OrNull() ?? GetComponent<Toggle>();
        _toggle.IsOn = false;
    }

    public void TryStartTimeOut()
    {
        if (Object.ActiveInHierarchy && _toggle.IsOn)
            _timeouts.Start(_timeoutType, TimeoutedPopupsConst.BASE_TIMEOUT);
    }
}
