namespace Korvo.Net;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;

/// <summary>Receives the player's rating after the first battles of a season.</summary>
public sealed class CalibrationEndLogic(AsyncDeserialize deserialize, GameMessenger gameMessenger) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<CalibrationEndDto>(
            jsonObject,
            record =>
                gameMessenger.RaiseEvent(
                    new CalibrationEnd(record.CurrentEloRating, record.CurrentTierId, record.EarlyEnd)
                )
        );
}
