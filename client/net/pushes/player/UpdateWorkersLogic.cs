/*
 * Updates only the workers, through the same UnitStorage method that Player.FromDto uses for a
 * complete state.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Protocol;

/// <summary>Receives the workers, without the rest of the player's state.</summary>
public sealed class UpdateWorkersLogic(
    AsyncDeserialize deserialize,
    UnitStorage unitStorage,
    ArtifactsStorage artifactsStorage,
    DynamicConfig config
) : IClientLogic
{
    /// <summary>
    /// The equipped items are read inside the callback, so they are those at the moment when the
    /// record is applied.
    /// </summary>
    public void Event(string jsonObject) =>
        deserialize.Convert<List<AccountWorkerModel>>(
            jsonObject,
            record => unitStorage.UpdateWorkers(record, config, artifactsStorage.EquippedItems)
        );
}
