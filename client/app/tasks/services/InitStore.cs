namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.Shop;

/// <summary>Prepares the shop's payments with one product, which they need to begin with.</summary>
public sealed class InitStore(GameMessenger gameMessenger, ShopController shopController) : BaseTask(gameMessenger)
{
    const string InitialProduct = "com.Dornhalt.Tamberlyn.rubies_1";

    public override void Start()
    {
        base.Start();
        shopController.OnInitComplete += Inited;
        shopController.Init(
            new()
            {
                GoogleKey = InitialProduct,
                AppleKey = InitialProduct,
                StoreKey = InitialProduct,
                Reward = [],
                BonusReward = [],
            }
        );
    }

    public override void Dispose() => shopController.OnInitComplete -= Inited;

    void Inited(string error) => TaskComplete();
}
