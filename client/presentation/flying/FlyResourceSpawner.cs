/*
 * Shows a reward as a swarm of pooled icons that fly to a counter. CreateFlyingItem picks the
 * target and the number of icons, records the flight and requests its objects. Once all have
 * arrived, the icons either fly straight to the counter, or gather first and are replaced there by
 * further icons that fly on in arcs. Each icon that ends its flight lowers a count in the
 * SpawnData, and the last one finishes the flight. A flight is live only while its id is in the
 * dictionary, which callbacks of slow loads check before they touch it.
 */
namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Tools;
using Korvo.UI;

/// <summary>
/// Takes the icons of rewards from pools, and moves them to their counters. If a reward was doubled or made rarer, its
/// icons first gather above the start, where a badge shows the reason.
/// </summary>
public sealed class FlyResourceSpawner : InstantiationNotifier<FlyResourceSpawner>
{
    const float FinalPartTime = 0.5f;
    const float BadgeInterval = 0.5f;
    const float IconInterval = 0.05f;

    /// <summary>
    /// Shared by all spawners, so an id is not used again when another spawner takes over.
    /// </summary>
    static int idGenerator;

    [Authored("targets")]
    List<FlyResourceTargetData> _targetDatas = [];

    [Authored("doubleFx")]
    ContentReference _doubleFxAsset;

    [Authored("doubleIcon")]
    ContentReference _doubleIconAsset;

    [Authored("rarityFx")]
    ContentReference _rarityFxAsset;

    [Authored("rarityIcon")]
    ContentReference _rarityIconAsset;

    /// <summary>The maximum number of icons for a reward that does not set one itself.</summary>
    int maxCount = 10;

    readonly Dictionary<int, SpawnData> _spawnData = [];
    /// <summary>
    /// Holds the icons and the badges. The effects need their own collection, because their
    /// component has another type.
    /// </summary>
    readonly ContentPoolCollection<UICarouselPoolMediator> _pools = new();
    readonly ContentPoolCollection<SimpleSceneObjectPoolMediator> _vfxPools = new();
    TransformsController _transformsController;
    GameMessenger _gameMessenger;

    [Inject]
    void Construct(TransformsController transformsController, GameMessenger gameMessenger)
    {
        _transformsController = transformsController;
        _gameMessenger = gameMessenger;
    }

    /// <summary>
    /// The flights go first, because their Dispose returns badges and effects to pools that must
    /// still exist. With the dictionary empty, loads that end later are ignored.
    /// OnAnimationComplete is not called for flights that end here.
    /// </summary>
    protected override void Destroyed()
    {
        foreach (var spawn in _spawnData.Values)
            spawn.Dispose();
        _spawnData.Clear();
        _pools.Dispose();
        _vfxPools.Dispose();
    }

    /// <summary>Lets icons fly to a target. If there is none, nothing happens, and no callback is called.</summary>
    /// <param name="dataName">The name of the data in FlyingRewards.xml that describes the flying object.</param>
    public void CreateFlyingItem(
        object flyObjectData,
        object betterRarityItem,
        string dataName,
        StartPointData startPointData,
        FlyingResourceTarget targetPoint,
        PrefabsCollection prefabCollection
    )
    {
        var target = startPointData.OverrideTargetTransform.OrNull() ?? GetTargetTransform(GetTargetData(targetPoint));
        if (target is null)
            return;

        // Data of an unknown type, or null, counts as one object and gets one icon.
        long amount = flyObjectData switch
        {
            ItemBase item => item.ItemCount,
            FlyObjectData other => other.Count,
            _ => 1,
        };
        // The smaller value is taken as a long and only then cast, so a huge amount cannot
        // overflow: 3,000,000,000 coins with a limit of 10 give 10 icons.
        int count = (int)Math.Min(amount, startPointData.OverrideMaxCount ? startPointData.MaxCount : maxCount);
        // Without icons nothing would ever arrive and finish the flight, so the callback is called
        // here.
        if (count <= 0)
        {
            startPointData.OnAnimationComplete?.Invoke();
            return;
        }

        var spawn = new SpawnData
        {
            id = idGenerator++,
            FlyingItem = flyObjectData,
            BetterRarityFlyingItem = betterRarityItem,
            DataName = dataName,
            StartPointData = startPointData,
            Counter = Random.Range(0, FlightPaths.PathCount), // The path of the first icon.
            OriginalTargetPosition = GetCenterPosition(target),
            TargetSize = target.Size,
            OnAnimationComplete = startPointData.OnAnimationComplete,
            IsDoubled = startPointData.IsRewardDoubled,
            IsRarityIncreased = startPointData.IsRarityIncreased,
        };

        // If the reward was doubled or made rarer, the first icons only fly to the badge. Others continue from there.
        // The maximum is the number of both.
        spawn.OriginalCountObjects = spawn.IsDoubled ? count / 2 : count;
        // For a count of 10, a doubled reward has 5 first icons and 15 in all, one that only
        // became rarer has 10 and 20, and a plain one 10 and 10. Odd counts are rounded down: a
        // doubled 5 gives 2 and 7, and a doubled 1 gives 0 and 1, so nothing gathers and one icon
        // leaves from the badge.
        spawn.MaxCountObjects = spawn.IsDoubled || spawn.IsRarityIncreased ? spawn.OriginalCountObjects + count : count;
        // Must precede Load, since an object that arrives for an unrecorded id is refused.
        _spawnData[spawn.id] = spawn;
        Load(spawn, prefabCollection.DefaultPrefab.Prefab);
    }

    /// <summary>
    /// Returns the first entry for the target, or null if there is none, which GetTargetTransform
    /// accepts.
    /// </summary>
    FlyResourceTargetData GetTargetData(FlyingResourceTarget target) =>
        _targetDatas.Find(data => data.TargetType == target);

    /// <summary>Returns the counter of an open window. If there is none, the one in the template.</summary>
    RectTransform GetTargetTransform(FlyResourceTargetData targetData)
    {
        var counter = _transformsController.GetTransform(targetData?.FindData);
        // The pattern also fails for null, so a missing, destroyed or hidden counter leads to the
        // fixed one.
        bool isVisible = counter is { IsAlive: true, Object.ActiveInHierarchy: true };
        return isVisible ? counter : targetData?.Transform.OrNull();
    }

    /// <summary>
    /// Uses the middle of the rectangle, not the position of the transform itself.
    /// </summary>
    public static Vector3 GetCenterPosition(RectTransform rect) => rect.ToWorld(new(rect.LocalRect.Center, 0));

    // ---- loading the icons ----

    void Load(SpawnData spawn, ContentReference iconTemplate)
    {
        var loads = new AsyncOperationList();
        loads.SetCompleteDelegate(() => OnAllObjectsLoadComplete(spawn));
        if (spawn.IsDoubled)
        {
            Request(_vfxPools, _doubleFxAsset, effect => spawn.DoubleFxObject = effect);
            Request(_pools, _doubleIconAsset, badge => spawn.DoubleIconObject = badge);
        }
        if (spawn.IsRarityIncreased)
        {
            Request(_vfxPools, _rarityFxAsset, effect => spawn.RarityFxObject = effect);
            Request(_pools, _rarityIconAsset, badge => spawn.RarityIconObject = badge);
        }
        for (int i = 0; i < spawn.MaxCountObjects; i++)
            Request(_pools, iconTemplate, spawn.LoadedObjects.Add);
        loads.CanFinish(); // All objects were requested.

        void Request<T>(ContentPoolCollection<T> pools, ContentReference template, Action<T> onLoaded)
            where T : Component, IPoolReady
        {
            var arrived = loads.GetCompleteDelegate();
            pools
                .GetPool(template, Transform)
                .GetObjectAsync(
                    handle =>
                    {
                        // The flight may have been cancelled, or the spawner destroyed, during the
                        // load. The object is then not recorded, because the cleanup that would
                        // return it has already run.
                        if (!_spawnData.ContainsKey(spawn.id))
                            return false;
                        // Stores the object before reporting it, because the last report starts
                        // the flight, which reads these fields.
                        onLoaded(handle);
                        arrived();
                        return true;
                    },
                    onFailed: () => CancelFlight(spawn)
                );
        }
    }

    /// <summary>Cancels a flight whose icons cannot be loaded. The callback for the arrival is still called.</summary>
    void CancelFlight(SpawnData spawn)
    {
        // Several requests of one flight can fail. Only the first failure gets past this check, so
        // the callback is called once.
        if (!_spawnData.ContainsKey(spawn.id))
            return;

        // Finish returns only the badges and effects, and empties this list, so the icons must go
        // back before it.
        foreach (var icon in spawn.LoadedObjects)
            icon.ReturnToPool();
        Finish(spawn);
    }

    void OnAllObjectsLoadComplete(SpawnData spawn)
    {
        TryPlayItemSound(spawn, ItemSoundEventType.StartCollectSound);
        // Prepares, and thereby counts, every icon before the first one flies. Otherwise an early
        // arrival could bring the count to zero and finish the flight too soon.
        for (int i = 0; i < spawn.LoadedObjects.Count; i++)
            PrepareFlyingResource(spawn, i);
        if (spawn.IsDoubled || spawn.IsRarityIncreased)
            FlyWithBadges(spawn);
        else
            FlyFirstIcons(spawn, spawn.OriginalTargetPosition, Random.Range(0.8f, 1f));
    }

    void PrepareFlyingResource(SpawnData spawn, int index)
    {
        var icon = spawn.LoadedObjects[index];
        var start = spawn.StartPointData;
        bool isExtra = index >= spawn.OriginalCountObjects;
        icon.Object.SetActive(true);

        spawn.CurrentCountObjects++;

        // Only icons that leave from the badge show the rarer item. If that item is null, they
        // show the ordinary one.
        object betterItem = isExtra && spawn.IsRarityIncreased ? spawn.BetterRarityFlyingItem : null;
        icon.SubDataViewModel?.SetData(betterItem ?? spawn.FlyingItem, spawn.DataName);
        icon.Fader().Alpha = 1;

        var rect = icon.RectTransform;
        rect.AnchorMin = start.AnchorMin;
        rect.AnchorMax = start.AnchorMax;
        if (isExtra && start.ScaleToTargetSize)
            rect.SetSize(spawn.TargetSize);
        else
            rect.SetSize(start.OverrideSize ? start.Size : icon.GetDefaultSize());
    }

    // ---- flying ----

    void FlyFirstIcons(SpawnData spawn, Vector3 end, float time)
    {
        for (int i = 0; i < spawn.OriginalCountObjects; i++)
            StartClassicFly(spawn.StartPointData.OriginalObjectPosition, end, time, spawn, spawn.LoadedObjects[i]);
    }

    void StartClassicFly(Vector3 start, Vector3 end, float time, SpawnData spawn, UICarouselPoolMediator icon)
    {
        // Several icons arrive without a sound.
        bool isOnlyIcon = spawn.MaxCountObjects == 1;
        Action onAnimationPreComplete = isOnlyIcon
            ? () => TryPlayItemSound(spawn, ItemSoundEventType.EndCollectSound)
            : null;
        FlightPaths
            .CreateDirectFlight(icon, start, end, time, spawn, onAnimationPreComplete)
            .OwnedBy(this)
            .OnComplete(() => EndAnimationCallback(spawn, icon));
        spawn.Counter++; // The next icon takes another path.
    }

    /// <summary>
    /// Example with a gather time of 0.4 s: the first badge appears at 0.3 s, shortly before the
    /// icons meet. With one badge, the extra icons leave at 0.4 s; with two, the second badge
    /// follows at 0.8 s and the icons leave at 0.9 s. The first icons end at the gathering point
    /// and return to their pool there.
    /// </summary>
    void FlyWithBadges(SpawnData spawn)
    {
        float gatherTime = Random.Range(0.3f, 0.5f);
        var gatherPoint = FlightPaths.GetGatherPoint(spawn.StartPointData.OriginalObjectPosition);
        FlyFirstIcons(spawn, gatherPoint, gatherTime);

        // If there are two badges, the one for the rarity is first.
        float badgeDelay = gatherTime - 0.1f;
        if (spawn.IsRarityIncreased)
        {
            ShowBadge(spawn, spawn.RarityIconObject, spawn.RarityFxObject, gatherPoint, badgeDelay);
            badgeDelay += BadgeInterval;
        }
        if (spawn.IsDoubled)
            ShowBadge(spawn, spawn.DoubleIconObject, spawn.DoubleFxObject, gatherPoint, badgeDelay);

        float departure = gatherTime + (spawn.IsDoubled && spawn.IsRarityIncreased ? BadgeInterval : 0);
        // The farther away the counter, the wider the curve.
        float distanceX = MathF.Abs(spawn.OriginalTargetPosition.X - spawn.StartPointData.OriginalObjectPosition.X);
        // The limits belong to the narrower curve: a distance of exactly 7 gives 2.5, and 3 gives
        // 1.5. The value is used only for doubled rewards.
        float wideBend = distanceX switch
        {
            > 7 => 4,
            > 3 => 2.5f,
            _ => 1.5f,
        };
        for (int extra = 0; extra < spawn.MaxCountObjects - spawn.OriginalCountObjects; extra++)
        {
            // Doubled icons start in pairs, and fly to different sides.
            bool isPartner = spawn.IsDoubled && extra % 2 == 1;
            float bend = 0;
            if (spawn.IsDoubled)
                bend = isPartner ? -2.5f : wideBend;

            var icon = spawn.LoadedObjects[spawn.OriginalCountObjects + extra];
            icon.Transform.Position = gatherPoint;
            // The icon already waits at the gathering point, so it stays invisible until
            // FlyFinalPart shows it.
            icon.Fader().Alpha = 0;
            // A partner takes the slot of the icon before it: extras 0 and 1 leave at once, 2 and
            // 3 after 0.1 s, 4 and 5 after 0.2 s. Without doubling, each leaves 0.05 s after the
            // previous one.
            float delay = departure + IconInterval * (isPartner ? extra - 1 : extra);
            spawn.Timers.Add(Clock.After(delay, () => FlyFinalPart(spawn, icon, gatherPoint, bend)));
        }
    }

    /// <summary>
    /// The badge and effect are present here, because the flags that lead to this call also
    /// requested them, and flights start only after all loads. They stay until the flight is
    /// disposed.
    /// </summary>
    static void ShowBadge(
        SpawnData spawn,
        UICarouselPoolMediator badge,
        SimpleSceneObjectPoolMediator effect,
        Vector3 gatherPoint,
        float delay
    )
    {
        badge.Fader().Alpha = 0;
        badge.Transform.Position = gatherPoint + 0.5f * Vector3.UnitY;
        badge.Object.SetActive(true);

        spawn.Timers.Add(
            Clock.After(
                delay,
                () =>
                {
                    FlightPaths.AnimateBadge(badge, gatherPoint);
                    effect.Transform.Position = gatherPoint;
                    effect.Object.SetActive(true);
                }
            )
        );
    }

    /// <summary>
    /// The varied duration of 0.4 to 0.6 s keeps partners from arriving in step. The end point was
    /// fixed when the flight was created, so a counter that moves later is not followed.
    /// </summary>
    void FlyFinalPart(SpawnData spawn, UICarouselPoolMediator icon, Vector3 start, float bend)
    {
        icon.Fader().Alpha = 1;
        spawn.Timers.Add(
            Timer.StartTimer(
                FinalPartTime + Random.Range(-0.1f, 0.1f),
                AnimationUpdateCallback,
                () => EndAnimationCallback(spawn, icon)
            )
        );

        void AnimationUpdateCallback(float share) =>
            icon.Transform.Position = FlightPaths.GetPointOnArc(start, spawn.OriginalTargetPosition, bend, share);
    }

    /// <summary>
    /// Also runs for icons that only reached the gathering point. The extra icons are counted
    /// already, so the flight does not finish there.
    /// </summary>
    void EndAnimationCallback(SpawnData spawn, UICarouselPoolMediator icon)
    {
        spawn.CurrentCountObjects--;
        if (spawn.CurrentCountObjects == 0)
            Finish(spawn);
        icon.ReturnToPool();
    }

    void Finish(SpawnData spawn)
    {
        // Removed before the handlers run, so that Destroyed does not find this flight if a
        // handler leads to it.
        _spawnData.Remove(spawn.id);
        Faults.InvokeHandlers(spawn.OnAnimationComplete, "A handler of OnAnimationComplete failed");
        spawn.Dispose();
    }

    /// <summary>
    /// Items without audio events, and other kinds of data, stay silent.
    /// </summary>
    void TryPlayItemSound(SpawnData spawn, ItemSoundEventType type)
    {
        if (spawn.FlyingItem is IHaveItemAudioEvents item)
            _gameMessenger.RaiseEvent(new PlayAudioEventSignal(item.GetSoundEvent(type), delay: 0));
    }
}
