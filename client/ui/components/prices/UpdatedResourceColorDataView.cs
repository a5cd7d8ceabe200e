namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Updates the colour at regular intervals, for prices that fall with time.</summary>
[Unused]
public sealed class UpdatedResourceColorDataView : ResourceColorDataView
{
    [Authored("every")]
    float _updatePeriod = 1;

    IDisposable _ticker;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _ticker?.Dispose();
        _ticker = Clock.Every(_updatePeriod, UpdateData, this);
    }

    protected override void OnDisabled() => _ticker?.Dispose();
}
