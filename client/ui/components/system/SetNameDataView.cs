namespace Korvo.UI;

/// <summary>Names its object after the data, so that lessons can find one element of a list.</summary>
public sealed class SetNameDataView : AbstractDataView
{
    protected override void SetOutput(object obj) => Object.Name = obj == null ? DataName : GetStringFromData(obj);
}
