/*
 * Initializes the shop with a single product and waits for its event, which completes the task.
 */
namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.Shop;

/// <summary>Initializes the payment system.</summary>
public sealed class InitStore(GameMessenger gameMessenger, ShopController shopController) : BaseTask(gameMessenger)
{
    const string InitialProduct = "com.Dornhalt.Tamberlyn.rubies_1";

    public override void Start()
    {
        base.Start();
        // Subscribes before Init, so the event is not missed even if it is raised during that
        // call.
        shopController.OnInitComplete += Inited;
        // The payment system requires at least one product.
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

    /// <summary>
    /// Without this, a later initialization of the same shop would complete this task again.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        shopController.OnInitComplete -= Inited;
    }

    /// <summary>
    /// Completes on an error too, so the game starts even without payments.
    /// </summary>
    void Inited(string error) => TaskComplete();
}
