namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Core;
using Korvo.UI;

/// <summary>The icons of one reward, from the request until the last one is back in its pool.</summary>
public sealed class SpawnData : IDisposable
{
    public int id;

    /// <summary>The data that the icons show.</summary>
    public object FlyingItem;

    /// <summary>The data for the icons that show the reward after its rarity was raised.</summary>
    public object BetterRarityFlyingItem;

    public string DataName;
    public StartPointData StartPointData;

    /// <summary>Selects the path of the next icon. Increased with each flight, so that the paths differ.</summary>
    public int Counter;

    /// <summary>The number of icons that have not arrived yet.</summary>
    public int CurrentCountObjects;

    /// <summary>
    /// The number of icons that start at once. The others start later, if the reward was doubled or made rarer.
    /// </summary>
    public int OriginalCountObjects;

    /// <summary>The total number of icons.</summary>
    public int MaxCountObjects;

    public Vector3 OriginalTargetPosition;
    public Vector2 TargetSize;
    public Action OnAnimationComplete;
    public bool IsDoubled;
    public bool IsRarityIncreased;
    public SimpleSceneObjectPoolMediator DoubleFxObject;
    public SimpleSceneObjectPoolMediator RarityFxObject;
    public UICarouselPoolMediator DoubleIconObject;
    public UICarouselPoolMediator RarityIconObject;
    public readonly List<UICarouselPoolMediator> LoadedObjects = [];

    /// <summary>All timers of the flight.</summary>
    public readonly CompositeDisposable Timers = new();

    /// <summary>Cancels the timers, and returns the badges and their effects to the pools.</summary>
    public void Dispose()
    {
        Timers.Dispose();
        LoadedObjects.Clear();
        foreach (var badge in new PoolMediator[] { DoubleFxObject, DoubleIconObject, RarityFxObject, RarityIconObject })
        {
            if (badge)
                badge.ReturnToPool();
        }
        DoubleFxObject = null;
        DoubleIconObject = null;
        RarityFxObject = null;
        RarityIconObject = null;
    }
}
