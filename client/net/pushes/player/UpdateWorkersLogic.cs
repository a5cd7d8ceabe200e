namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Protocol;

/// <summary>Takes the workers alone.</summary>
public sealed class UpdateWorkersLogic(
    AsyncDeserialize deserialize,
    UnitStorage unitStorage,
    ArtifactsStorage artifactsStorage,
    DynamicConfig config
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<List<AccountWorkerModel>>(
            jsonObject,
            record => unitStorage.UpdateWorkers(record, config, artifactsStorage.EquippedItems)
        );
}
