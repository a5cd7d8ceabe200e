namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Controllers;

/// <summary>Takes which items cost more or less than usual.</summary>
public sealed class UpdatePriceMultipliersLogic(AsyncDeserialize deserialize, Formulas formulas) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<Dictionary<string, int>>(jsonObject, record => formulas.UpdatePriceMultipliers(record));
}
