namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Core;
using Korvo.UI;

/// <summary>The icons of one reward, from the wish for them until the last is back in its pool.</summary>
public sealed class SpawnData : IDisposable
{
    public int id;

    /// <summary>What the icons show.</summary>
    public object FlyingItem;

    /// <summary>What the icons show that stand for its better rarity.</summary>
    public object BetterRarityFlyingItem;

    public string DataName;
    public StartPointData StartPointData;

    /// <summary>Grows with each flight, so that no two take the same way.</summary>
    public int Counter;

    /// <summary>How many icons have not arrived yet.</summary>
    public int CurrentCountObjects;

    /// <summary>How many icons fly first.</summary>
    public int OriginalCountObjects;

    /// <summary>How many icons fly in all.</summary>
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

    /// <summary>All that waits or counts for it.</summary>
    public readonly CompositeDisposable Timers = new();

    /// <summary>Gives the badges and their effects back.</summary>
    public void Dispose()
    {
        Timers.Dispose();
        LoadedObjects.Clear();
        foreach (var badge in new PoolMediator[] { DoubleFxObject, DoubleIconObject, RarityFxObject, RarityIconObject })
            if (badge)
                badge.ReturnToPool();
        DoubleFxObject = null;
        DoubleIconObject = null;
        RarityFxObject = null;
        RarityIconObject = null;
    }
}
