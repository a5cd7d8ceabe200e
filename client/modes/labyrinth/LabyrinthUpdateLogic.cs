/*
 * Sends the server's labyrinth JSON through the deserializer to the controller.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Net;

/// <summary>Handles the server's updates of the labyrinth.</summary>
public sealed class LabyrinthUpdateLogic(LabyrinthController labyrinthController, AsyncDeserialize deserialize)
    : IClientLogic
{
    /// <summary>
    /// UpdateData is passed as the callback that receives the converted LabyrinthData.
    /// </summary>
    public void Event(string jsonObject) =>
        deserialize.Convert<LabyrinthData>(jsonObject, labyrinthController.UpdateData);
}
