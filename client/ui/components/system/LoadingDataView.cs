namespace Korvo.UI;

/// <summary>Says whose progress a loading indicator shows.</summary>
public sealed class LoadingDataView : AbstractDataView
{
    Loading _loading;

    protected override void SetOutput(object obj) =>
        _loading.SetSubtype(obj == null ? DataName : GetStringFromData(obj));
}
