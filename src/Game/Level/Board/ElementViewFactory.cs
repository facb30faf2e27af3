namespace Fernwick;

public sealed class ElementViewFactory(ElementViewObjManager pool)
{
    public AElementView? CreateElementView(int elementViewID)
    {
        var view = pool.InstantiateElementView(elementViewID);
        view?.Init(elementViewID, pool);
        return view;
    }
}
