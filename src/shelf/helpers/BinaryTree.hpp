// A sorted tree of nodes. Equal items go to the right of those that are there.
#pragma once
#include <memory>

template <class Item> class BinaryTree {
public:
    struct Node {
        Item data;
        std::unique_ptr<Node> left, right;

        void Insert(std::unique_ptr<Node> item)
        {
            std::unique_ptr<Node>& side = data <= item->data ? right : left;
            if (side)
                side->Insert(std::move(item));
            else
                side = std::move(item);
        }
    };
    std::unique_ptr<Node> root;

    void Insert(Item newData)
    {
        auto node = std::make_unique<Node>(Node{std::move(newData), {}, {}});
        if (root)
            root->Insert(std::move(node));
        else
            root = std::move(node);
    }
    // The same without recursion, for trees that may grow deep.
    void InsertIter(Item newData)
    {
        std::unique_ptr<Node>* at = &root;
        while (*at) at = (*at)->data <= newData ? &(*at)->right : &(*at)->left;
        *at = std::make_unique<Node>(Node{std::move(newData), {}, {}});
    }
};
