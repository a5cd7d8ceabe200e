/*
 * Turns a click in the scene into the opening of a building's screen. While attached between
 * Initialize and Dispose, OnClick leads from the hit object to its CityHouseView, from HouseType
 * to a house in PlayerHouses, and from there to a UI message named after the type.
 */
namespace KorvoGame.CityScene;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.GameInput.Raycast;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>The buildings that are seen in the city. A tap on one opens its screen.</summary>
public sealed class CityView(
    RaycastController raycastController, PlayerHouses playerHouses, CacheDataController cacheDataController, UIMessenger uiMessenger,
    GameMessenger gameMessenger, SpecialReactiveProperty<ClientConfigs> clientConfigs) : IInitializable, IDisposable
{
    public void Initialize() => raycastController.OnClick += OnClick;
    public void Dispose() => raycastController.OnClick -= OnClick;

    /// <summary>Null for a house that has no building to show.</summary>
    public CityHouseView GetHouseView(string houseType) => Array.Find(SceneObject.FindAll<CityHouseView>(), view => view.HouseType == houseType);

    void OnClick(RaycastObj hit)
    {
        // A hit on something outside a building gives a null type, so no house is found and the
        // click ends without sound or message.
        var house = playerHouses.GetHouseByType(hit.transform.Object.GetUp<CityHouseView>()?.HouseType);
        if (house is null or { Status: CityHouse.UpgradeStatus.NonAvailable }) return;
        gameMessenger.RaiseEvent(new PlayAudioEventSignal(clientConfigs.Value.AudioConfig.NormalKnob, 0));
        // Cached before the message is raised, so its handlers already find the selected house.
        cacheDataController.AddCacheData(UIConst.SELECTED_HOUSE_CACHE_NAME, house);
        uiMessenger.RaiseEvent(new UIMessage(house.Type));
    }
}
