namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>
/// Registers a building's label and the request bubble over it by name, so that the tutorial can find them. The bubble
/// is also registered under the id of the citizen who makes the request.
/// </summary>
public sealed class HousePlacesDataView : TransformDataView
{
    /// <summary>The list of buildings adds this to each name that is registered here.</summary>
    const string Prefix = "house_";

    [Authored("request")]
    RectTransform _request;
    readonly List<string> _names = [];

    protected override void SetOutput(object obj)
    {
        UnregisterAllTransforms();
        if (obj is not CityHouse house)
            return;

        string typeWithoutPrefix = house.Type[Prefix.Length..];
        Register(typeWithoutPrefix, _targetTransform);
        if (house.ItemRequestData is not { } request)
            return;

        // Some lessons look for a citizen, others for a building.
        Register("request_" + request.CitizenId, _request);
        Register($"request_citizen_{house.Type}_button", _request);
    }

    public override void UnregisterAllTransforms()
    {
        _names.ForEach(name => UnregisterName?.Invoke(name));
        _names.Clear();
    }

    void Register(string name, RectTransform place)
    {
        _names.Add(name);
        RegisterName?.Invoke(name, place);
    }
}
