namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Tasks;

/// <summary>
/// A progress bar for one type of progress. Everything that belongs to it is hidden while there is none.
/// </summary>
public sealed class Loading : Component
{
    [Authored("bar")]
    Image _progressor;

    [Authored("progress")]
    ProgressType _progressType;

    [Authored("subtype")]
    string _progressSubtype = "";

    /// <summary>The objects that are hidden without progress, such as the bar and its frame.</summary>
    [Authored("shows")]
    Transform[] _dependentTransform = [];
    ProgressProvider _progressProvider;
    bool _progressIsActive;

    [Inject]
    void Init(ProgressProvider progressProvider) => _progressProvider = progressProvider;

    public void SetSubtype(string progressSubtype) => _progressSubtype = progressSubtype;

    protected override void Created() => ShowDependents(false);

    protected override void Started()
    {
        if (_progressType == ProgressType.None)
            VantorLog.LogImportant(LogCategory.UI, "Progress not set");
    }

    protected override void Frame()
    {
        float? progress = _progressProvider.GetProgress(_progressType, _progressSubtype);
        if (progress is { } value)
            _progressor.FillAmount = MathF.Round(value, 2); // The bar is only drawn again when this has changed.
        if (progress.HasValue != _progressIsActive)
            ShowDependents(progress.HasValue);
    }

    void ShowDependents(bool isActive)
    {
        _progressIsActive = isActive;
        foreach (var dependent in _dependentTransform)
            dependent.Object.SetActive(isActive);
    }
}
