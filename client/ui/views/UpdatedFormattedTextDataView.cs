namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Reads its value again at regular intervals, so that a countdown runs even if nothing changes in the model.
/// </summary>
public class UpdatedFormattedTextDataView : FormattedTextDataView
{
    [Authored("period")]
    float _updatePeriod = 1;
    IDisposable _timer;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Refresh();
        _timer?.Dispose();
        _timer = Clock.Every(_updatePeriod, Refresh, unscaled: true);
    }

    protected override void OnDisabled() => _timer?.Dispose();

    void Refresh()
    {
        if (_viewModel && _viewModel.IsInited.Value)
            UpdateData();
    }
}
