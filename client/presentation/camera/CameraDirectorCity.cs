namespace Korvo.Presentation;

using Citizens;
using Korvo.Engine;
using Korvo.Game.City;
using Korvo.Game.Player;

/// <summary>The camera of the city, which can also scroll to a citizen or a building.</summary>
public sealed class CameraDirectorCity : CameraDirector
{
    /// <summary>A second camera, for screens that render the city into their own image.</summary>
    [Unused]
    [Authored("screenshots"), Optional]
    Camera _cameraForScreenshot;
    CityPivotsData _cityPivotsData;
    PlayerHouses _playerHouses;
    CitizensStorage _citizenStorage;

    [Inject]
    void Construct(CityPivotsData cityPivotsData, PlayerHouses playerHouses, CitizensStorage citizenStorage)
    {
        _cityPivotsData = cityPivotsData;
        _playerHouses = playerHouses;
        _citizenStorage = citizenStorage;
    }

    [Unused]
    public Camera CameraForScreenshot => _cameraForScreenshot;

    /// <param name="targetId">
    /// The id of a citizen's mission or quest, the type of a building, or the name of a pivot. Other ids are ignored.
    /// </param>
    public void ScrollCameraToTargetId(string targetId)
    {
        if (targetId == null)
            return;

        string pivotName = GetPivotName(targetId);
        if (pivotName == null)
            return;

        var pivot = _cityPivotsData.PivotsData.GetValueOrDefault(pivotName);
        if (pivot)
            _cameraMover.OrNull()?.ScrollToPosition(pivot.GetBuildingNamePosition().X);
    }

    /// <summary>Returns null for a building without a pivot.</summary>
    string GetPivotName(string targetId)
    {
        var citizen = _citizenStorage.Citizens.Find(candidate =>
            candidate.DailyMissionData?.Id == targetId || candidate.SmallQuestData?.Id == targetId
        );
        if (citizen?.Id != null)
            return citizen.Id;

        var house = _playerHouses.GetHouseByType(targetId);
        return house != null ? house.VisualPivotPoint : targetId;
    }
}
