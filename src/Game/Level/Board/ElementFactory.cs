namespace Fernwick;

/// Turns an ID into a live element. The board gives it a stage and a place.
public sealed class ElementFactory(InGameManager manager)
{
    public ABaseElement CreateBaseElement(uint uid, int beID, uint fromElementUID, int fromElementID, uint parentsEnemyUID) =>
        Create<ABaseElement>(uid, beID, fromElementUID, fromElementID, parentsEnemyUID);

    public ACoverElement CreateCoverElement(uint uid, int ceID, uint fromElementUID, int fromElementID, uint parentsEnemyUID) =>
        Create<ACoverElement>(uid, ceID, fromElementUID, fromElementID, parentsEnemyUID);

    T Create<T>(uint uid, int id, uint fromElementUID, int fromElementID, uint parentsEnemyUID) where T : AElement
    {
        var element = (T)manager.ElementObjManager.InstantiateElement(id);
        element.Init(manager, uid, id, fromElementUID, fromElementID, parentsEnemyUID);
        return element;
    }
}
