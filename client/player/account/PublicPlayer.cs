/*
 * Holds one reusable profile: the injected models stay the same objects from player to player, and
 * FromDTOPublicPlayer only refills them from the server's record. Account and houses are set
 * first, then the artifacts, and last the units, which take the equipped items from the artifacts
 * storage. Clear resets the ID to 0 and clears the units.
 */
namespace Korvo.Game.Player;

using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Protocol;

/// <summary>Another player whose profile is shown. This object has its own instances of the models.</summary>
[DataRoot("PublicPlayer")]
public sealed class PublicPlayer(
    [Id("Public")] PlayerAccountInfo accountInfo,
    [Id("Public")] PlayerHouses houses,
    [Id("Public")] UnitStorage unitStorage,
    [Id("Public")] ArtifactsStorage artifactsStorage,
    DynamicConfig config
)
{
    public int ID { get; private set; }
    public int SquadRating { get; private set; }
    public PlayerAccountInfo AccountInfo => accountInfo;
    public PlayerHouses Houses => houses;
    public UnitStorage UnitStorage => unitStorage;
    public ArtifactsStorage ArtifactsStorage => artifactsStorage;

    /// <summary>Copies the record into this object, and returns it.</summary>
    public PublicPlayer FromDTOPublicPlayer(PlayerPublicDTO dto)
    {
        ID = dto.AccountInfo.ID;
        SquadRating = dto.SquadRating;
        AccountInfo.Set(dto.AccountInfo, isOwnAccount: false);
        Houses.Set(dto.CityHouses ?? []);
        ArtifactsStorage.IsOwn = false;
        ArtifactsStorage.UpdateInventory(dto.Inventory, dto.Units ?? []);
        ArtifactsStorage.RecalculateInventoryCategories();
        // Must stay after the artifacts update: EquippedItems is read from that storage, so an
        // earlier call would pair these units with the items of the previously loaded player.
        UnitStorage.UpdateBattleUnits(dto.Units ?? [], config, ArtifactsStorage.EquippedItems);
        return this;
    }

    public void Clear()
    {
        ID = 0;
        UnitStorage.Clear();
    }
}
