/// <summary>A member of a sorting-order group: something below a canvas that is drawn apart from the canvas's batches.</summary>
public interface IOverrideOrder
{
    /// <summary>The member's object; null once the member is destroyed.</summary>
    GameObject? GetTarget();

    /// <summary>Assigns sorting orders to the member's renderers or canvas.</summary>
    /// <param name="order">The first order to use.</param>
    /// <param name="orderInterval">The width of the group's band of orders.</param>
    /// <param name="maxOrder">The top of the band.</param>
    /// <param name="incOrder">How many orders the member used beyond the first.</param>
    void SetOverrideOrder(int order, int orderInterval, int maxOrder, out int incOrder);
}
