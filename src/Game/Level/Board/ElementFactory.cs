namespace Fernwick;

/// <summary>Creates elements by their IDs. The board then sets their stages and cells.</summary>
public sealed class ElementFactory(InGameManager manager)
{
    public ABaseElement CreateBaseElement(uint uid, int beID, Origin origin) => Create<ABaseElement>(uid, beID, origin);
    public ACoverElement CreateCoverElement(uint uid, int ceID, Origin origin) => Create<ACoverElement>(uid, ceID, origin);

    T Create<T>(uint uid, int id, Origin origin) where T : AElement
    {
        var element = (T)manager.ElementObjManager.InstantiateElement(id);
        element.Init(manager, uid, id, origin);
        return element;
    }
}
