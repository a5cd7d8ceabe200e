namespace Korvo.Buildings.Animals;

using Korvo.App;
using Korvo.Engine;

/// <summary>
/// The animals of a building. When the building is replaced by its next level, the new animals continue the animations
/// of the old ones.
/// </summary>
/// <remarks>The component has an object of its own inside the building, which contains the animals.</remarks>
public sealed class AnimalsInBuilding : Component
{
    const int MIN_GRAPHICS_LEVEL_TO_SHOW_ANIMALS = 2;

    /// <summary>The root object of the building.</summary>
    [Authored]
    SceneObject _root;

    [Authored]
    List<Animal> _animals = [];

    bool _animalsHidedByAnim;
    int _graphicsLevel;
    ClientSettingsController _settingsController;

    public bool IsGraphicsLevelTooLow => _graphicsLevel < MIN_GRAPHICS_LEVEL_TO_SHOW_ANIMALS;

    /// <summary>
    /// False if the template has switched off the animals by deactivating their common object. Otherwise true, even if
    /// the whole building is inactive.
    /// </summary>
    bool HasAnimals => Object.ActiveSelf;

    /// <summary>The animals that were not destroyed yet.</summary>
    IEnumerable<SceneObject> AnimalObjects =>
        HasAnimals ? _animals.Where(animal => animal.Controller).Select(animal => animal.Controller.Object) : [];

    [Inject]
    void Construct(ClientSettingsController settingsController)
    {
        _settingsController = settingsController;
        settingsController.SubscribeOnSettings(ClientSettingType.GraphicsLevel, GraphicChanged); // Also calls it now.
    }

    void GraphicChanged(ClientSettingType settingType, SettingsValue value)
    {
        bool isOtherSetting = settingType != ClientSettingType.GraphicsLevel; // The handler receives all changes.
        if (isOtherSetting || !HasAnimals)
            return;
        _graphicsLevel = value.IntValue;
        SetHidden(_animalsHidedByAnim);
    }

    public void Hide() => SetHidden(isHidden: true);

    public void Show() => SetHidden(isHidden: false);

    void SetHidden(bool isHidden)
    {
        if (!HasAnimals)
            return;
        _animalsHidedByAnim = isHidden;
        foreach (var animal in AnimalObjects)
            animal.SetActive(!isHidden && !IsGraphicsLevelTooLow);
    }

    /// <summary>Takes the animals out of the building, so that they stay on the ground while it moves.</summary>
    public void Unparent() => SetParent(_root.Transform.Parent);

    /// <summary>Puts the animals back into the building.</summary>
    public void ReturnParent() => SetParent(Transform);

    void SetParent(Transform parent)
    {
        foreach (var animal in AnimalObjects)
            animal.Transform.SetParent(parent, keepWorld: true);
    }

    /// <summary>Continues the animations of the same animals in another level of the building.</summary>
    public void SetAnimalsAnims(AnimalsInBuilding animals)
    {
        if (!HasAnimals || !animals)
            return;

        foreach (var own in _animals.Where(animal => !string.IsNullOrEmpty(animal.ID)))
        {
            var same = animals._animals.Find(other => other.ID == own.ID);
            if (same != null)
                own.Controller.SetAnim(same.Controller);
        }
    }

    protected override void LetGo()
    {
        _settingsController?.UnsubscribeOnSettings(GraphicChanged);
        foreach (var animal in AnimalObjects)
            animal.Destroy(); // Destroys them here, because some are outside the building's object.
    }
}

public sealed class Animal
{
    /// <summary>Identifies the same animal in all levels of the building. May be empty.</summary>
    [Authored]
    public string ID;

    [Authored]
    public AnimalController Controller;
}
