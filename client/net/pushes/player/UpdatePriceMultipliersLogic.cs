namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Controllers;

/// <summary>Receives the items whose price is higher or lower than usual.</summary>
public sealed class UpdatePriceMultipliersLogic(AsyncDeserialize deserialize, Formulas formulas) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<Dictionary<string, int>>(jsonObject, record => formulas.UpdatePriceMultipliers(record));
}
