/*
 * Converts a pushed record and gives Formulas only the modifiers inside it, not the record itself;
 * UpdatePriceMultipliersLogic feeds Formulas through a separate method.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;

/// <summary>Receives the current modifiers of the game's formulas.</summary>
public sealed class UpdateModifiersLogic(AsyncDeserialize deserialize, Formulas formulas) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerModifiersClientView>(
            jsonObject,
            record => formulas.UpdateModifiers(record.modifiers)
        );
}
