namespace Korvo.UI;

using Korvo.Game.ItemRequests;

/// <summary>Makes the bubble over a building known by the citizen who speaks for it, and by the building.</summary>
public sealed class RequestPlaceDataView : TransformDataView
{
    string _building = "";

    protected override void SetOutput(object obj)
    {
        UnregisterAllTransforms();
        if (obj is not ItemRequest request) return;
        base.SetOutput(request.CitizenId);
        RegisterName?.Invoke(_building = $"citizen_{request.TargetId}_button", _targetTransform);
    }

    public override void UnregisterAllTransforms()
    {
        if (_building != "") UnregisterName?.Invoke(_building);
        _building = "";
        base.UnregisterAllTransforms();
    }
}
