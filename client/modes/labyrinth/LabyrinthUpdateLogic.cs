namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Net;

/// <summary>Takes what the server tells about the labyrinth.</summary>
public sealed class LabyrinthUpdateLogic(LabyrinthController labyrinthController, AsyncDeserialize deserialize)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<LabyrinthData>(jsonObject, labyrinthController.UpdateData);
}
