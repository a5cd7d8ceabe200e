/*
 * Converts the text to CitizensData and hands only its Citizens, not the whole record, to
 * CitizensStorage.
 */
namespace Korvo.Net;

using Citizens;
using Korvo.Core;

/// <summary>Receives the citizens in the town.</summary>
public sealed class CitizensUpdateLogic(AsyncDeserialize deserialize, CitizensStorage citizens) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<CitizensData>(jsonObject, record => citizens.UpdateCitizens(record.Citizens));
}
