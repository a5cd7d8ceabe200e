namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Reads the reason for <see cref="WhyOff"/> from the data, for buttons that can be disabled for several reasons.
/// </summary>
[Binds(typeof(WhyOff), nameof(WhyOff.Key))]
public sealed class WhyOffDataView : AbstractDataView
{
    protected override void SetOutput(object obj) => GetComponent<WhyOff>().Key = GetStringFromData(obj);
}
