namespace Korvo.Presentation;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>Lets the icons of a reward fly to their counter, in the current scene.</summary>
[DataRoot("FlyResources")]
public sealed class FlyResourceController(SpecialReactiveProperty<FlyResourceSpawner> flyResourceSpawner)
{
    // The item, unit and other object that were sent last. FlyingRewards.xml finds them here. Each icon then gets its
    // own object under the same name.
    public ItemBase CurrentFlyingItem { get; private set; }
    public BaseUnit CurrentFlyingUnit { get; private set; }
    public object CurrentFlyingObj { get; private set; }

    FlyResourceSpawner Spawner => flyResourceSpawner.Value.OrNull();

    /// <param name="betterRarityItem">
    /// The reward after its rarity was raised. Ignored unless <see cref="StartPointData.IsRarityIncreased"/> is true.
    /// </param>
    public void CreateFlyingItem(
        ItemBase itemBase,
        ItemBase betterRarityItem,
        StartPointData startPointData,
        FlyingResourceTarget targetPoint,
        PrefabsCollection prefabCollection
    )
    {
        CurrentFlyingItem = itemBase;
        Spawner?.CreateFlyingItem(
            itemBase,
            betterRarityItem,
            dataName: nameof(CurrentFlyingItem),
            startPointData,
            targetPoint,
            prefabCollection
        );
    }

    public void CreateFlyingItem(
        BaseUnit unit,
        StartPointData startPointData,
        FlyingResourceTarget targetPoint,
        PrefabsCollection prefabCollection
    )
    {
        CurrentFlyingUnit = unit;
        Spawner?.CreateFlyingItem(
            unit,
            betterRarityItem: null,
            dataName: nameof(CurrentFlyingUnit),
            startPointData,
            targetPoint,
            prefabCollection
        );
    }

    /// <param name="obj">Neither an item nor a unit, such as a <see cref="FlyObjectData"/>.</param>
    public void CreateFlyingItem(
        object obj,
        StartPointData startPointData,
        FlyingResourceTarget targetPoint,
        PrefabsCollection prefabCollection
    )
    {
        CurrentFlyingObj = obj;
        Spawner?.CreateFlyingItem(
            obj,
            betterRarityItem: null,
            dataName: nameof(CurrentFlyingObj),
            startPointData,
            targetPoint,
            prefabCollection
        );
    }
}
